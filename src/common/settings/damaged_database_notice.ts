/**
 * Key of a setting that exists until the user has been told that the database file was damaged, lost or replaced. Its list
 * contains the path to which the core has moved the old file, the time of the copy from which the diary was restored, and the
 * days from which entries were lost. Missing values are empty.
 */
export const damagedDatabaseKey = 'damaged_file'

/** Stands in the list of `damagedDatabaseKey` in place of the copy's time if neither the file nor a copy could be read. */
export const startedEmptyMark = 'begun anew'
