/**
 * Whether a stored path is a web address. It must begin with "http://" or "https://", because a file name may also begin with
 * "http".
 */
export const isWebLink = (path: string): boolean => /^https?:\/\//i.test(path)
