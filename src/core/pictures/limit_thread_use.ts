import pLimit from 'p-limit'

/** The work on pictures and all reading and writing of files share four threads: one stays free. */
export const limitThreadUse = pLimit(3)
