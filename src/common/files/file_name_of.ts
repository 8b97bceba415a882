/** Returns the file name at the end of a path or link. Stored paths may come from a device that separates folders by "\\". */
export const fileNameOf = (path: string): string => path.replace(/^.*[/\\]/s, '')
