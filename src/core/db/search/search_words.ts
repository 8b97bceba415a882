/**
 * Normalizes a text for searching: accents are written in one way, and all letters are upper case. Lower case wouldn't do,
 * because some letters have two lower-case forms, such as Σ at the end of a word. Only the Turkish i has two upper-case forms,
 * which count as equal.
 */
export function normalizeForSearch(text: string): string {
  return text.normalize().toUpperCase().replaceAll('İ', 'I')
}

/** Splits a search text into words at its spaces. */
export function searchWords(keyword: string): string[] {
  return normalizeForSearch(keyword)
    .split(' ')
    .filter((word) => word !== '')
}

export function hasWords(text: string, words: readonly string[]): boolean {
  const compared = normalizeForSearch(text)
  return words.every((word) => compared.includes(word))
}
