/**
 * Matches only paths of files directly in the image folder. Other devices send media rows too, and their paths must not lead to
 * other folders.
 */
const stored = /^(?:\/?image\/)?([^/\\]+)$/

/**
 * Returns the file name for the stored path of a photo or other media, or an empty string if the path doesn't lead to a file in
 * the image folder.
 */
export const fileNameFromMediaPath = (path: string): string => stored.exec(path)?.[1] ?? ''
