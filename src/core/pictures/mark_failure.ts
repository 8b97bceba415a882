import { mkdir, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import { now } from '#common/time/clock.ts'
import { toWallClock } from '#common/time/wall_clock.ts'

/** Writes a marker file, so that a picture that has failed isn't tried again, not even after a restart. */
export async function markFailure(marker: string): Promise<void> {
  await mkdir(dirname(marker), { recursive: true })
  await writeFile(marker, toWallClock(now()).toISOString().slice(0, -1))
}
