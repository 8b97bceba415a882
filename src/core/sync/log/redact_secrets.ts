const mayHoldOne = /:\/\/|basic|bearer|digest|token|secret|password|key/i

/**
 * People send their logs to others. Addresses may carry tokens behind their question mark and passwords before their
 * host, and replies of the drives tokens in their members.
 */
export function redactSecrets(text: string): string {
  // An import says something about each of fifty thousand photos.
  if (!mayHoldOne.test(text)) return text
  return text
    .replace(/(?<!\w)(\w+:\/\/)[^\s/@]+@/g, '$1')
    .replace(/(?<!\w)(\w+:\/\/[^\s?"']+)\?[^\s"']*/g, '$1')
    .replace(/\b(Basic|Bearer|Digest) +[^\s"',][^"'\n]*/gi, '$1 ***')
    .replace(/((?:token|secret|password|session_?key)"?\s*[:=]\s*"?)[^\s"',&}]+/gi, '$1***')
}
