/** What was picked is no export of the diary that it was said to be from. The person is told so, and nothing else. */
export class ImportRefused extends Error {
  override readonly name = 'ImportRefused'
  readonly words: string

  constructor(words: string) {
    super(words)
    this.words = words
  }
}
