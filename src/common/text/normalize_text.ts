/**
 * A text from elsewhere as the diary writes it: every line ends with "\n", also where Word breaks one within a paragraph,
 * and signs that nobody sees and that only programs mean are gone.
 */
export const normalizeText = (text: string): string =>
  text.replace(/\r\n?|[\v\f\u0085\u2028\u2029]/g, '\n').replace(/[^\P{Cc}\n\t]|\ufeff/gu, '')
