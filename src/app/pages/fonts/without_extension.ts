/** "Pen.ttf" is the font "Pen". */
export const withoutExtension = (fileName: string): string => fileName.replace(/\.[^.]*$/, '')
