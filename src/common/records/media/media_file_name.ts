import { now } from '#common/time/clock.ts'
import { fileNameDate } from '#common/time/file_name_date.ts'
import type { Instant } from '#common/time/instant.ts'

let count = 0

/**
 * Returns the name under which a picked file is stored, such as 2024_5_6_Pixel7_1714000000003.jpg. The entry's text refers to
 * the file by this name. Device, time and counter keep names different on all devices of a user.
 */
export function createMediaFileName(deviceModel: string, path: string, time: Instant): string {
  const [suffix = ''] = /\.[^./\\]+$/.exec(path) ?? []
  const parts = [fileNameDate(time), deviceModel.replaceAll(' ', ''), `${now() + ++count}${suffix}`]
  return parts.filter(Boolean).join('_')
}

/** Whether a file name has the form of the names that `createMediaFileName` returns. */
export const isMediaFileName = (name: string): boolean => /^\d{4}_\d+_\d+_(.+_)?\d{13}\b/.test(name)
