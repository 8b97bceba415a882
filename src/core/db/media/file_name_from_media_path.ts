/** Matches only files directly in the image folder. Rows come from other devices too, and must not lead to other folders. */
const stored = /^(?:\/?image\/)?([^/\\]+)$/

/** Returns the name of a media row's file in the image folder, or an empty string if it isn't there. */
export const fileNameFromMediaPath = (path: string): string => stored.exec(path)?.[1] ?? ''
