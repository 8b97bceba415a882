/** Facts about the start of this page. `main.tsx` sets them. */
export const launchInfo = {
  /** Time from the start of the page to each step, in ms. */
  checkpoints: (): Readonly<Record<string, number>> => ({}),
  /** Query of the link or app shortcut that has opened the page. */
  link: new URLSearchParams(),
}
