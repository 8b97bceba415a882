/** Something went wrong that the diary itself can put into words. */
export class AppException extends Error {
  override readonly name = 'AppException'
}
