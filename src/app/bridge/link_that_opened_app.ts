/** The link or app shortcut that has opened the page. `main.tsx` sets it. */
export const linkThatOpenedApp = { query: new URLSearchParams() }
