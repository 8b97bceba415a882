import { mkdir, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import { now } from '#common/time/clock.ts'
import { toWallClock } from '#common/time/wall_clock.ts'

/** Writes a marker file for a picture that couldn't be processed. It prevents another attempt, even after a restart. */
export async function markFailure(marker: string): Promise<void> {
  await mkdir(dirname(marker), { recursive: true })
  await writeFile(marker, toWallClock(now()).toISOString().slice(0, -1))
}
