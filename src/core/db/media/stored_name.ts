/** A file of the image folder, and nothing elsewhere: rows come from other devices too. */
const stored = /^(?:\/?image\/)?([^/\\]+)$/

/** The name under which the file of a media row lies in the image folder; empty for what lies elsewhere. */
export const storedName = (path: string): string => stored.exec(path)?.[1] ?? ''
