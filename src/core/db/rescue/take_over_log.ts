import { closeSync, existsSync, fstatSync, fsyncSync, openSync, rmSync, statSync, writeSync } from 'node:fs'
import { readPast, readPiece } from './read_past.ts'
import { hasWholeHead, type SavedPage, savedPages } from './saved_pages.ts'

const logOf = (path: string) => `${path}-wal`

/**
 * What was saved last stands in a log beside the file until there is time to write it back. After a kill SQLite takes it
 * over up to the first bad spot, and forgets all that was saved later without a word.
 */
export function isLogDamaged(path: string): boolean {
  if (!existsSync(path) || !existsSync(logOf(path))) return false
  const log = readPast(logOf(path))
  const saved = finished(log)
  // Beside an empty file SQLite throws the log away.
  const isLost = !hasWholeHead(log) || statSync(path).size === 0
  return saved.length > 0 && (isLost || saved.some((page) => !page.was(page.bytes)))
}

/**
 * Writes back what can be read of the log, and takes it away: it would damage the file that comes next. Behind the last
 * page stands what a damaged one has said before, for the rows that it can't tell any more.
 */
export function takeOverLog(path: string): void {
  if (!existsSync(logOf(path))) return
  const file = openSync(path, 'r+')
  try {
    const newest = new Map<number, Buffer>()
    const before: Buffer[] = []
    for (const { number, bytes, was } of finished(readPast(logOf(path)))) {
      if (number === undefined) continue
      const there = readPiece(file, (number - 1) * bytes.length, bytes.length)
      // A damaged one may have been written back in time.
      const isThere = !was(bytes) && was(there)
      if (!was(bytes) && !isThere) before.push(newest.get(number) ?? there)
      newest.set(number, isThere ? there : bytes)
    }
    const last = Math.max(fstatSync(file).size / (before[0]?.length ?? 1), ...newest.keys())
    for (const [index, bytes] of before.entries()) newest.set(Math.ceil(last) + index + 1, bytes)
    for (const [number, bytes] of newest) writeSync(file, bytes, 0, bytes.length, (number - 1) * bytes.length)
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
  // Only a note that is flushed after each save could tell the two apart, and every save would take half as long again.
  const isDamaged = saved.slice(bad, -1).some((page) => page.isLast)
  return bad < 0 || isDamaged ? saved : upTo(saved.slice(0, bad))
}
