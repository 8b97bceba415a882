/** Whether a stored path is a web address. A file name may also begin with "http". */
export const isWebLink = (path: string): boolean => /^https?:\/\//i.test(path)
