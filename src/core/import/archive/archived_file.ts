import { readFile, stat } from 'node:fs/promises'
import { AppException } from '#common/errors/error_with_reason.ts'

/** Where the content of a file is in its archive, and how it is compressed. */
export interface PackedContent {
  readonly archive: string
  readonly start: number
  /** Whether the archive is a ZIP. Then `start` is the position of a header that precedes the content. */
  readonly isInZip: boolean
  /** Compression method of the file. `unknown` stands for unsupported methods and for encrypted files, which can't be read. */
  readonly method: 'stored' | 'deflated' | 'unknown'
  readonly packedSize: number
  readonly size: number
  readonly checksum?: number
}

/** A regular file in an archive. Links, devices and other special entries are left out, because an archive may be hostile. */
export interface ArchivedFile {
  /** Path within the archive, with "/" between the names. It never leads out of the archive. */
  readonly path: string
  readonly size: number
  readonly packed: PackedContent
  /** Reads the whole file into memory. Only meant for text files. */
  read(): Promise<Uint8Array>
}

export interface ArchiveListing {
  readonly files: readonly Omit<ArchivedFile, 'read'>[]
  /** Names of files that were skipped because their paths lead out of the archive. */
  readonly refused: readonly string[]
  close(): Promise<void>
}

/**
 * Maximum size of an imported text file in bytes. No diary has a text of this size, but a small archive can unpack into one
 * that fills the memory.
 */
const maxTextSize = 256 << 20

/** Reads a text file in UTF-8, with or without a byte-order mark. Throws if it has another encoding. */
export async function readArchivedText(file: ArchivedFile): Promise<string> {
  if (file.size > maxTextSize) throw new AppException('A text is too long', 'errorFileDamaged')
  return decodeUtf8(await file.read())
}

/** Reads a text file in UTF-8 that the user has picked. Throws if it has another encoding. */
export async function readPickedText(path: string): Promise<string> {
  if ((await stat(path)).size > maxTextSize) throw new AppException('A text is too long', 'errorFileDamaged')
  return decodeUtf8(await readFile(path))
}

/**
 * Matches half an emoji in UTF-8: U+FFFD in its place, one of its two surrogates, or its first two or three bytes. Some apps
 * cut an emoji in half when they shorten a text.
 */
const halfEmoji = /\xef\xbf\xbd|\xed[\xa0-\xbf][\x80-\xbf]|\xf0\x9f(?![\x80-\xbf]{2})[\x80-\xbf]?/g

function decodeUtf8(bytes: Uint8Array): string {
  const text = new TextDecoder().decode(bytes)
  if (!text.includes('\ufffd')) return text
  const withoutHalves = Buffer.from(Buffer.from(bytes).toString('latin1').replace(halfEmoji, ''), 'latin1')
  // Besides halves of emojis, one invalid character in a thousand is accepted, so that it doesn't prevent the import of a text.
  const invalidCount = withoutHalves.toString().match(/\ufffd/g)?.length ?? 0
  if (invalidCount * 1000 > text.length) throw new AppException('A text is not in UTF-8', 'errorEncoding')
  return text
}

/** Returns the normalized path of a file within the archive, or undefined if it leads out of the archive. */
export function safeArchivePath(name: string): string | undefined {
  const parts: string[] = []
  const isAbsolute = /^([/\\]|[a-z]:)/i.test(name)
  if (isAbsolute || name.includes('\0')) return undefined
  for (const part of name.split(/[/\\]/)) {
    if (part === '..') {
      if (parts.pop() === undefined) return undefined
    } else if (part !== '' && part !== '.') parts.push(part)
  }
  // In file names, macOS writes é as two characters, while the texts that refer to the file have one.
  return parts.join('/').normalize() || undefined
}

export const isSystemFile = (path: string): boolean =>
  /^(__MACOSX\/|(.*\/)?(\._[^/]*|\.DS_Store|Thumbs\.db)$)/.test(path)
