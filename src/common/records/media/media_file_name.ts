import { now } from '#common/time/clock.ts'
import { dayStamp } from '#common/time/day_stamp.ts'
import type { Millis } from '#common/time/millis.ts'

let count = 0

/**
 * The name under which a picked file is stored, and by which an entry's text knows it: 2024_5_6_Pixel7_1714000000003.jpg.
 * Device, clock and counter keep the names of one diary apart on all its devices.
 */
export function mediaFileName(deviceModel: string, path: string, time: Millis): string {
  const [suffix = ''] = /\.[^./\\]+$/.exec(path) ?? []
  const parts = [dayStamp(time), deviceModel.replaceAll(' ', ''), `${now() + ++count}${suffix}`]
  return parts.filter(Boolean).join('_')
}

/** Whether a file bears such a name. */
export const isMediaFileName = (name: string): boolean => /^\d{4}_\d+_\d+_(.+_)?\d{13}\b/.test(name)
