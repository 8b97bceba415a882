/** Thrown if the picked file isn't an export of the chosen app. `words` is the whole message for the user. */
export class ImportRefused extends Error {
  override readonly name = 'ImportRefused'
  readonly words: string

  constructor(words: string) {
    super(words)
    this.words = words
  }
}
