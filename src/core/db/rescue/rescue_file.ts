import { renameSync, rmSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { now } from '#common/time/clock.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { copyFlushed } from '#core/files/copy_flushed.ts'
import { draftMark } from '#core/files/write_whole.ts'
import { Pages } from './pages.ts'
import { writeRows } from './write_rows.ts'

interface Rescued {
  /** Where the damaged file is. */
  readonly kept: string
  /** Those of which entries are lost. */
  readonly days: readonly DayMs[]
}

/**
 * Puts a new file with all rows that can be read of a damaged one in its place: one bad spot would otherwise end every
 * list that comes by it. Nobody may have the file open.
 */
export function rescueFile(path: string): Rescued {
  const draft = path + draftMark
  const kept = join(dirname(path), `db.damaged.${now()}.sqlite`)
  rmSync(draft, { force: true })
  try {
    const days = writeRows(new Pages(path), draft)
    copyFlushed(path, kept)
    renameSync(draft, path)
    return { kept, days }
  } catch (error) {
    rmSync(kept, { force: true })
    throw error
  } finally {
    rmSync(draft, { force: true })
  }
}
