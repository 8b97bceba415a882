/**
 * Key of a setting that exists until the user has been told that the database file was damaged, lost or replaced. Its value is
 * a list: the path to which the core has moved the old file, the time of the backup copy from which the diary was restored, and
 * the days from which entries were lost. The path or time is empty if there is none.
 */
export const damagedDatabaseKey = 'damaged_file'

/**
 * Text that takes the place of the backup's time in the list of `damagedDatabaseKey`, if neither the database file nor a backup
 * copy could be read and the diary had to start empty.
 */
export const startedEmptyMark = 'begun anew'
