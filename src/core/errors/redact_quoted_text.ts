/**
 * Errors quote what they have stumbled over: a piece of a broken record, the name of a picked file. That is the
 * person's own and stays out of the files that somebody may send to a developer.
 */
export function redactQuotedText(error: string): string {
  return (
    error
      .replace(/Unexpected token .*? is not valid JSON/gs, 'This is not valid JSON')
      // A file's name may hold quotes too.
      .replace(/'(?:[A-Z]:)?[/\\].*'/g, "'…'")
      .replace(/(?<=: )(?:[A-Z]:)?[/\\].*/g, '…')
  )
}
