/**
 * The setting that says where the core has put a damaged database, and of which days entries are lost, until the person
 * has read it.
 */
export const damagedFile = 'damaged_file'
