/** Thrown if the picked file isn't an export of the chosen app. `message` is for the user, in their language. */
export class ImportRefused extends Error {
  override readonly name = 'ImportRefused'
}
