/** Gives the rows of a sample diary the same ids wherever it is made. */
export const sampleDevice = { deviceModel: 'sample', versionName: '1', verCode: 1 }
