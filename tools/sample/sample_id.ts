import { IdHelper } from '#common/ids/id_helper.ts'

/** Returns the id of a row of the sample diary. It is the same on every computer, because the device facts never change. */
export const sampleId = (number: number, prefix: string): string =>
  IdHelper.uniqueId({ deviceModel: 'sample', versionName: '1', verCode: 1 }, number, prefix)
