/**
 * Device facts from which the ids of sample rows are calculated. They never change, so the rows of a sample diary have the same
 * ids on every computer.
 */
export const sampleIdSource = { deviceModel: 'sample', versionName: '1', verCode: 1 }
