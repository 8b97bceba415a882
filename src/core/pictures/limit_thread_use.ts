import pLimit from 'p-limit'

/** Picture processing and file access share the four threads of libuv. This limit keeps one of them free. */
export const limitThreadUse = pLimit(3)
