import type { StatsFs } from 'node:fs'
import { statfs } from 'node:fs/promises'
import { AppException } from '#common/errors/app_exception.ts'

/** Left to the database, for what the person writes meanwhile. */
const reserve = 100 << 20

/** Says that the disk is full before it is. */
export async function ensureFreeSpace(folder: string, bytes: number): Promise<void> {
  if (!hasFreeSpace(bytes, await statfs(folder)))
    throw new AppException(`No room for ${bytes} bytes`, 'errorNoSpace')
}

export const hasFreeSpace = (bytes: number, { bavail, blocks, bsize }: StatsFs): boolean =>
  bytes <= 0 || bytes <= bavail * bsize - Math.min(reserve, (blocks * bsize) / 20)
