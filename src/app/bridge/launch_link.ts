/** The link or app shortcut that has opened the page. `main.tsx` sets it. */
export const launchLink = { query: new URLSearchParams() }
