/** Some disks find a file also by another way of writing its name. */
export const normalizeFileName = (name: string): string => name.normalize().toLowerCase()

/** All that may name a file in texts. Names stand there between quotes and slashes, however often one text was put into another. */
export const fileNamesIn = (texts: readonly string[]): ReadonlySet<string> =>
  new Set(texts.flatMap((text) => text.match(/[^"\\/]+/g) ?? []).map(normalizeFileName))
