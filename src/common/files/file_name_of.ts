/** Returns the last part of a path or link. Stored paths may come from a device that writes "\\". */
export const fileNameOf = (path: string): string => path.replace(/^.*[/\\]/s, '')
