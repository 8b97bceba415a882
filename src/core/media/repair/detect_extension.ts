import { closeSync, openSync, readSync, statSync } from 'node:fs'

/** Number of bytes at the start of a file that are enough to recognize the type of a picture. */
const firstBytesLength = 64

/** Returns the file extension that fits the content of a picture. Undefined if the file isn't a known type of picture. */
export function detectExtension(path: string): string | undefined {
  // Only opens regular files: opening a pipe, for example, could block forever.
  if (!statSync(path, { throwIfNoEntry: false })?.isFile()) return undefined
  const firstBytes = Buffer.alloc(firstBytesLength)
  const file = openSync(path, 'r')
  try {
    return extensionFromBytes(firstBytes.subarray(0, readSync(file, firstBytes)))
  } finally {
    closeSync(file)
  }
}

export function extensionFromBytes(firstBytes: Buffer): string | undefined {
  const text = firstBytes.toString('latin1')
  if (text.length < 4) return undefined
  if (text.startsWith('\xff\xd8\xff')) return '.jpg'
  if (text.startsWith('\x89PNG\r\n\x1a\n')) return '.png'
  if (/^GIF8[79]a/.test(text)) return '.gif'
  if (/^RIFF.{4}WEBP/s.test(text)) return '.webp'
  // HEIC photos and videos both begin with `ftyp`. The brands after it show the difference.
  if (/^.{4}ftyp/s.test(text) && text.length >= 12) {
    if (/hei[cx]|hev[cx]/i.test(text)) return '.heic'
    if (/hei[fs]|mif1|msf1/i.test(text)) return '.heif'
  }
  return text.startsWith('BM') ? '.bmp' : undefined
}
