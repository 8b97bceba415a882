/** Normalizes Unicode and letter case of a file name. Some file systems treat names that differ only in these as equal. */
export const normalizeFileName = (name: string): string => name.normalize().toLowerCase()

/**
 * Returns every part of the texts that may be a file name. In the JSON of entries, file names stand between quotes and slashes,
 * also where JSON is nested in JSON.
 */
export const fileNamesInTexts = (texts: readonly string[]): ReadonlySet<string> =>
  new Set(texts.flatMap((text) => text.match(/[^"\\/]+/g) ?? []).map(normalizeFileName))
