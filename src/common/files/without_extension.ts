/** Removes the extension: "Pen.ttf" becomes "Pen". */
export const withoutExtension = (fileName: string): string => fileName.replace(/\.[^.]*$/, '')
