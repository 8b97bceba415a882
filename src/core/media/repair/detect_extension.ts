import { closeSync, openSync, readSync, statSync } from 'node:fs'

/** Enough to tell one kind of picture from the others. */
const headLength = 64

/** The ending that fits the picture in a file, by what the file begins with; none for what is no picture that we know. */
export function detectExtension(path: string): string | undefined {
  // To open anything else could take forever.
  if (!statSync(path, { throwIfNoEntry: false })?.isFile()) return undefined
  const head = Buffer.alloc(headLength)
  const file = openSync(path, 'r')
  try {
    return endingOf(head.subarray(0, readSync(file, head)))
  } finally {
    closeSync(file)
  }
}

export function endingOf(head: Buffer): string | undefined {
  const text = head.toString('latin1')
  if (text.length < 4) return undefined
  if (text.startsWith('\xff\xd8\xff')) return '.jpg'
  if (text.startsWith('\x89PNG\r\n\x1a\n')) return '.png'
  if (/^GIF8[79]a/.test(text)) return '.gif'
  if (/^RIFF.{4}WEBP/s.test(text)) return '.webp'
  // Films begin so, too. Which brands follow tells them apart.
  if (/^.{4}ftyp/s.test(text) && text.length >= 12) {
    if (/hei[cx]|hev[cx]/i.test(text)) return '.heic'
    if (/hei[fs]|mif1|msf1/i.test(text)) return '.heif'
  }
  return text.startsWith('BM') ? '.bmp' : undefined
}
