import pLimit from 'p-limit'

/** Picture processing and file access share the four threads of libuv. This limit keeps one of them free for file access. */
export const limitPictureTasks = pLimit(3)
