import { linkSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { now } from '#common/time/clock.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { draftMark } from '#core/files/write_whole.ts'
import { Pages } from './pages.ts'
import { readPast } from './read_past.ts'
import { takeOverLog } from './take_over_log.ts'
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
    takeOverLog(path)
    const content = readPast(path)
    const days = writeRows(new Pages(content), draft)
    keep(path, content, kept)
    renameSync(draft, path)
    return { kept, days }
  } catch (error) {
    rmSync(kept, { force: true })
    throw error
  } finally {
    rmSync(draft, { force: true })
  }
}

/** The file itself gets another name: some disks read on another day what they can't read today. */
function keep(path: string, content: Buffer, kept: string): void {
  try {
    linkSync(path, kept)
  } catch {
    // Memory cards know one name for a file.
    writeFileSync(kept, content, { flush: true })
  }
}
