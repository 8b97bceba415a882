/** The name of a file in its folder, or the last part of a link. Stored paths may come from a device that writes "\\". */
export const fileNameOf = (path: string): string => path.replace(/^.*[/\\]/s, '')
