import { IdHelper } from '#common/ids/id_helper.ts'

/** The same on every device and in every version, so that nothing is doubled by importing it again. */
export const importedId = (number: number, text: string): string =>
  IdHelper.uniqueId({ deviceModel: '', versionName: '', verCode: 0 }, number, text)
