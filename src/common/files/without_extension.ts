/** Removes the extension from a file name: "Pen.ttf" becomes "Pen". */
export const withoutExtension = (fileName: string): string => fileName.replace(/\.[^.]*$/, '')
