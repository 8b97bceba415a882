import {
  closeSync,
  existsSync,
  fsyncSync,
  openSync,
  readFileSync,
  rmSync,
  statSync,
  writeSync,
} from 'node:fs'
import { readPiece } from './read_past.ts'
import { hasWholeHead, type SavedPage, savedPages } from './saved_pages.ts'

const logOf = (path: string) => `${path}-wal`

/**
 * What was saved last stands in a log beside the file until there is time to write it back. After a kill SQLite takes it
 * over up to the first bad spot, and forgets all that was saved later without a word.
 */
export function isLogDamaged(path: string): boolean {
  if (!existsSync(path) || !existsSync(logOf(path))) return false
  const log = readFileSync(logOf(path))
  const saved = finished(log)
  // Beside an empty file SQLite throws the log away.
  const isLost = !hasWholeHead(log) || statSync(path).size === 0
  return saved.length > 0 && (isLost || saved.some((page) => !page.was(page.bytes)))
}

/** Writes back all of the log but its bad spots, and takes it away: it would damage the file that comes next. */
export function takeOverLog(path: string): void {
  if (!existsSync(logOf(path))) return
  const file = openSync(path, 'r+')
  try {
    const newest = new Map<number, Buffer>()
    for (const { number, bytes, was } of finished(readFileSync(logOf(path)))) {
      const position = (number - 1) * bytes.length
      if (was(bytes)) newest.set(position, bytes)
      // It was written back in time.
      else if (was(readPiece(file, position, bytes.length))) newest.delete(position)
    }
    for (const [position, bytes] of newest) writeSync(file, bytes, 0, bytes.length, position)
    fsyncSync(file)
  } finally {
    closeSync(file)
  }
  // The second says what stands where in the first.
  for (const left of [logOf(path), `${path}-shm`]) rmSync(left, { force: true })
}

/** The pages of all changes that came to their end. */
function finished(log: Buffer): readonly SavedPage[] {
  const all = savedPages(log)
  const upTo = (pages: readonly SavedPage[]) =>
    pages.slice(0, 1 + pages.findLastIndex((page) => page.isLast && page.was(page.bytes)))
  const saved = upTo(all)
  const bad = saved.findIndex((page) => !page.was(page.bytes))
  // A power cut may have kept the last change from being finished. It looks like a bad spot, but nothing was saved later.
  const isDamaged = saved.slice(bad, -1).some((page) => page.isLast)
  return bad < 0 || isDamaged ? saved : upTo(saved.slice(0, bad))
}
