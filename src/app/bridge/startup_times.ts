/** How long the page took to start. `main.tsx` sets it. */
export const startupTimes = {
  /** Time from the start of the page to each step, in ms. */
  steps: (): Readonly<Record<string, number>> => ({}),
}
