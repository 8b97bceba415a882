/** How this page has come to be. The start itself fills it in. */
export const startup = {
  /** How many milliseconds after its beginning the page has reached each step. */
  checkpoints: (): Readonly<Record<string, number>> => ({}),
  /** What the link or the sign has asked for by which the person has come. */
  link: new URLSearchParams(),
}
