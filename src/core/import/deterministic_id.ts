import { IdHelper } from '#common/ids/id_helper.ts'
import type { Instant } from '#common/time/instant.ts'
import { toWallClock } from '#common/time/wall_clock.ts'

/** Returns an id that is the same on every device and in every app version, so that a second import creates no duplicates. */
export const deterministicId = (number: number, text: string): string =>
  IdHelper.uniqueId({ deviceModel: '', versionName: '', verCode: 0 }, number, text)

/**
 * Like `deterministicId`, for a source that has local times without a time zone: the id doesn't change if the user moves to
 * another one.
 */
export const deterministicIdAt = (time: Instant | null, text: string): string =>
  deterministicId(time ? toWallClock(time).getTime() : 0, text)
