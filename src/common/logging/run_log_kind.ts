/** What keeps a log of its runs. */
export type RunLogKind = 'import' | 'sync'
