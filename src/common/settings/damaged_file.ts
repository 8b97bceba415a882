/**
 * The setting that says, until the person has read it, that the diary's file was damaged, lost or exchanged: where the core
 * has put the file that was there, of when the copy is from which the diary came back, and of which days entries are lost.
 * What there is not is empty.
 */
export const damagedFileKey = 'damaged_file'

/** In the place of the copy's time: neither the file nor a copy could be read. */
export const begunAnew = 'begun anew'
