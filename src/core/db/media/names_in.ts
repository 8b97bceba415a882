/** Some disks find a file also by another way of writing its name. */
export const folded = (name: string): string => name.normalize().toLowerCase()

/** All that may name a file in texts. Names stand there between quotes and slashes, however often one text was put into another. */
export const namesIn = (texts: readonly string[]): ReadonlySet<string> =>
  new Set(texts.flatMap((text) => text.match(/[^"\\/]+/g) ?? []).map(folded))
