const maybeSecret = /:\/\/|basic|bearer|digest|token|secret|password|key/i

/**
 * Removes secrets from a log line, because users send their logs to others. URLs can contain passwords before the host and
 * tokens in the query. Responses of cloud drives contain tokens too.
 */
export function redactSecrets(text: string): string {
  // A fast path for lines without a secret, because an import may log a line for each of 50,000 photos.
  if (!maybeSecret.test(text)) return text
  return text
    .replace(/(?<!\w)(\w+:\/\/)[^\s/@]+@/g, '$1')
    .replace(/(?<!\w)(\w+:\/\/[^\s?"']+)\?[^\s"']*/g, '$1')
    .replace(/\b(Basic|Bearer|Digest) +[^\s"',][^"'\n]*/gi, '$1 ***')
    .replace(/((?:token|secret|password|session_?key)"?\s*[:=]\s*"?)[^\s"',&}]+/gi, '$1***')
}
