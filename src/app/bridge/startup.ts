/** How this page has come to be. The start itself fills it in. */
export const startup = {
  /** How many milliseconds after its beginning the page has reached each step. */
  checkpoints: (): Readonly<Record<string, number>> => ({}),
  /** What the person has tapped on the diary's sign; empty for the sign itself. */
  action: '',
}
