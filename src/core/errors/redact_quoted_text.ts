/**
 * Removes quoted text from an error message, for example a part of a damaged record or the name of a picked file. Users may
 * send error files to a developer, and this text is private.
 */
export function redactQuotedText(error: string): string {
  return (
    error
      .replace(/Unexpected token .*? is not valid JSON/gs, 'This is not valid JSON')
      // A file name can contain quotation marks too, so everything up to the last one is removed.
      .replace(/'(?:[A-Z]:)?[/\\].*'/g, "'…'")
      .replace(/(?<=: )(?:[A-Z]:)?[/\\].*/g, '…')
  )
}
