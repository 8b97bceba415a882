/** The name of a file in its folder, or the last part of a link. */
export const nameOf = (path: string): string => path.slice(path.lastIndexOf('/') + 1)
