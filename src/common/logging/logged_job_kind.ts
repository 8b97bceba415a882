/** Kinds of background jobs that keep a log of each run. */
export type LoggedJobKind = 'import' | 'sync'
