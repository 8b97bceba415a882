import {
  closeSync,
  existsSync,
  fstatSync,
  fsyncSync,
  openSync,
  readFileSync,
  readSync,
  rmSync,
  writeSync,
} from 'node:fs'
import { hasWholeHead, savedPages } from './saved_pages.ts'

/**
 * What was saved last stands in a log beside the file until there is time to write it back. After a kill SQLite takes it
 * over up to the first bad spot and forgets all that was saved later, without a word. Such a log is taken over here, with
 * all but its bad spots. Answers whether that was so.
 */
export function takeOverLog(path: string): boolean {
  const log = `${path}-wal`
  if (!existsSync(path) || !existsSync(log)) return false
  const content = readFileSync(log)
  const all = savedPages(content)
  const saved = all.slice(0, 1 + all.findLastIndex((page) => page.isLast && page.was(page.bytes)))
  if (saved.length === 0) return false
  const bad = saved.findIndex((page) => !page.was(page.bytes))
  // What a power cut has kept from being finished looks alike, but nothing was saved after it.
  const isDamaged = !hasWholeHead(content) || saved.slice(bad, -1).some((page) => page.isLast)

  const file = openSync(path, 'r+')
  try {
    // Beside an empty file SQLite throws the log away.
    if (!isDamaged && fstatSync(file).size > 0) return false
    const newest = new Map<number, Buffer>()
    for (const { number, bytes, was } of saved) {
      const there = Buffer.alloc(bytes.length)
      if (was(bytes)) newest.set(number, bytes)
      // It was written back in time.
      else if (number > 0 && readSync(file, there, { position: (number - 1) * there.length }) && was(there))
        newest.delete(number)
    }
    for (const [number, bytes] of newest) writeSync(file, bytes, 0, bytes.length, (number - 1) * bytes.length)
    fsyncSync(file)
  } finally {
    closeSync(file)
  }
  rmSync(log)
  return true
}
