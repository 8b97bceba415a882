import { fileNameOf } from '#common/files/file_name_of.ts'

/** Makes a valid file name from any text: without folders, never empty, and not too long for the file system. */
export function safeFileName(name: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what must go
  const base = fileNameOf(name).replace(/[\u0000-\u001f\u007f]/g, '')
  if (base === '' || base === '.' || base === '..') return 'file'
  const extension = /\.[^.]{1,16}$/.exec(base)?.[0] ?? ''
  const stem = base.slice(0, base.length - extension.length)
  return truncateToBytes(stem, 200 - Buffer.byteLength(extension)) + extension
}

/** Returns the longest start of a text that fits into a number of bytes, without splitting a character. */
function truncateToBytes(text: string, bytes: number): string {
  // Fast path for short texts: a UTF-16 code unit needs at most three bytes in UTF-8.
  if (text.length * 3 <= bytes) return text
  const buffer = new Uint8Array(bytes)
  return text.slice(0, new TextEncoder().encodeInto(text, buffer).read)
}
