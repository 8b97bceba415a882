/**
 * Time in ms that tests wait for anything that needs a disk, a core or a browser. Tests mustn't fail because a computer is
 * slow.
 */
export const testTimeout = 60_000
