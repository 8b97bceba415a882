/** Jobs that keep a log of each run. */
export type LoggedJob = 'import' | 'sync'
