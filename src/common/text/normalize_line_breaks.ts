/**
 * Normalizes text from other programs: every line ends with "\n", even where Word breaks a line within a paragraph, and
 * invisible control characters are removed.
 */
export const normalizeLineBreaks = (text: string): string =>
  text.replace(/\r\n?|[\v\f\u0085\u2028\u2029]/g, '\n').replace(/[^\P{Cc}\n\t]|\ufeff/gu, '')
