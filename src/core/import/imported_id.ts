import { IdHelper } from '#common/ids/id_helper.ts'
import type { Millis } from '#common/time/millis.ts'
import { wallClock } from '#common/time/wall_clock.ts'

/** The same on every device and in every version, so that nothing is doubled by importing it again. */
export const importedId = (number: number, text: string): string =>
  IdHelper.uniqueId({ deviceModel: '', versionName: '', verCode: 0 }, number, text)

/** For what a source tells by the clock on its wall: the id stays when the person has moved to another time zone. */
export const importedIdAt = (time: Millis | null, text: string): string =>
  importedId(time ? wallClock(time).getTime() : 0, text)
