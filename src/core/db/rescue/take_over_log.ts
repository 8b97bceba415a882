import {
  closeSync,
  existsSync,
  fsyncSync,
  openSync,
  readFileSync,
  readSync,
  rmSync,
  statSync,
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
  // Often a log is empty, as its head is written with the first page.
  if (saved.length === 0) return false
  const bad = saved.findIndex((page) => !page.was(page.bytes))
  // What a power cut has kept from being finished looks alike, but nothing was saved after it.
  const isDamaged = saved.slice(bad, -1).some((page) => page.isLast)
  // Beside an empty file SQLite throws the log away.
  const isLost = !hasWholeHead(content) || statSync(path).size === 0
  if (!isDamaged && !isLost) return false

  const file = openSync(path, 'r+')
  try {
    const newest = new Map<number, Buffer>()
    for (const { number, bytes, was } of saved) {
      const position = (number - 1) * bytes.length
      const there = Buffer.alloc(bytes.length)
      if (was(bytes)) newest.set(position, bytes)
      // It was written back in time.
      else if (position >= 0 && readSync(file, there, { position }) && was(there)) newest.delete(position)
    }
    for (const [position, bytes] of newest) writeSync(file, bytes, 0, bytes.length, position)
    fsyncSync(file)
  } finally {
    closeSync(file)
  }
  rmSync(log)
  return true
}
