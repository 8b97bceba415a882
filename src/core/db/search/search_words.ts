/**
 * A text in the form in which searches compare it: one letter case, and one way to write an accent. These are capitals,
 * since some letters have two small forms: the Σ at the end of a word is a ς. Only the Turkish i has two capitals.
 */
export function normalizeForSearch(text: string): string {
  return text.normalize().toUpperCase().replaceAll('İ', 'I')
}

/** The words that a keyword asks for; blanks stand between them. */
export function searchWords(keyword: string): string[] {
  return normalizeForSearch(keyword)
    .split(' ')
    .filter((word) => word !== '')
}

export function hasWords(text: string, words: readonly string[]): boolean {
  const compared = normalizeForSearch(text)
  return words.every((word) => compared.includes(word))
}
