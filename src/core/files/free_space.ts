import type { StatsFs } from 'node:fs'
import { statfs } from 'node:fs/promises'
import { AppException } from '#common/errors/error_with_reason.ts'

/**
 * Number of bytes that stay free on the disk for the database, because the user may be writing meanwhile. On a small disk it is
 * less.
 */
const reservedBytes = 100 << 20

/** Throws if this number of bytes doesn't fit on the disk of the folder. */
export async function ensureFreeSpace(folder: string, bytes: number): Promise<void> {
  if (!hasFreeSpace(bytes, await statfs(folder)))
    throw new AppException(`Not enough free space for ${bytes} bytes`, 'errorNoSpace')
}

export const hasFreeSpace = (bytes: number, { bavail, blocks, bsize }: StatsFs): boolean =>
  bytes <= 0 || bytes <= bavail * bsize - Math.min(reservedBytes, (blocks * bsize) / 20)
