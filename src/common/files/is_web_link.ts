/** A stored path may lead to the web; a file whose name begins with these letters does not. */
export const isWebLink = (path: string): boolean => /^https?:\/\//i.test(path)
