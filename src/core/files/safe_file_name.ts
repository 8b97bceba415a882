import { fileNameOf } from '#common/files/file_name_of.ts'

/** A name from outside as a name in our folder: never a path, never empty, never too long for a disk. */
export function safeFileName(name: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what must go
  const base = fileNameOf(name).replace(/[\u0000-\u001f\u007f]/g, '')
  if (base === '' || base === '.' || base === '..') return 'file'
  const extension = /\.[^.]{1,16}$/.exec(base)?.[0] ?? ''
  const stem = base.slice(0, base.length - extension.length)
  return fitting(stem, 200 - Buffer.byteLength(extension)) + extension
}

/** As many whole characters from the start as have room. */
function fitting(text: string, bytes: number): string {
  // No character takes more than three bytes for each of its places in a text.
  if (text.length * 3 <= bytes) return text
  const room = new Uint8Array(bytes)
  return text.slice(0, new TextEncoder().encodeInto(text, room).read)
}
