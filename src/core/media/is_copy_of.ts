import { createHash } from 'node:crypto'
import { createReadStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import { pipeline } from 'node:stream/promises'

/**
 * Whether the second file is a copy of the first one. If the first one no longer exists, every file counts as its copy unless
 * it is empty: then the copying was interrupted.
 */
export async function isCopyOf(source: string, copy: string): Promise<boolean> {
  const [sourceSize, copySize] = await Promise.all([source, copy].map(sizeOf))
  if (!copySize || sourceSize === undefined) return !!copySize
  if (sourceSize !== copySize) return false
  const [sourceDigest, copyDigest] = await Promise.all([source, copy].map((path) => fileDigest(path)))
  return sourceDigest === copyDigest
}

const sizeOf = (path: string) =>
  stat(path).then(
    ({ size }) => size,
    () => undefined,
  )

/** Returns the checksum of a file, or of its first `length` bytes. */
export async function fileDigest(path: string, length = Number.POSITIVE_INFINITY): Promise<string> {
  const hash = createHash('sha256')
  await pipeline(createReadStream(path, { end: length - 1 }), hash)
  return hash.digest('hex')
}
