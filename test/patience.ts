/**
 * How many milliseconds tests wait for whatever has a disk, a core or a browser to go through. A slow computer is no fault
 * of the diary.
 */
export const patience = 60_000
