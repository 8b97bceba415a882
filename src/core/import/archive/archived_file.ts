import { readFile, stat } from 'node:fs/promises'
import { AppException } from '#common/errors/app_exception.ts'

/** Where the content of a file lies, and how. */
export interface PackedFile {
  readonly archive: string
  readonly start: number
  /** In a ZIP a header stands before it. */
  readonly isInZip: boolean
  /** Nobody reads what is encrypted, or packed in a way that came later. */
  readonly method: 'stored' | 'deflated' | 'unknown'
  readonly packedSize: number
  readonly size: number
  readonly checksum?: number
}

/** A plain file in an archive. Links, devices and whatever else a hostile one may hold never get this far. */
export interface ArchivedFile {
  /** Its way within the archive: names with "/" between them, never leading out. */
  readonly path: string
  readonly size: number
  readonly packed: PackedFile
  /** The whole content, for texts. */
  read(): Promise<Uint8Array>
}

export interface ArchiveContent {
  readonly files: readonly Omit<ArchivedFile, 'read'>[]
  /** The names of those that were passed over because they lead out of the archive. */
  readonly refused: readonly string[]
  close(): Promise<void>
}

/** No diary has a text as long as this, but a small archive can unfold into one that fills the memory. */
const longestText = 256 << 20

/** As UTF-8, with or without a byte-order mark; anything else fails. */
export async function readText(file: ArchivedFile): Promise<string> {
  if (file.size > longestText) throw new AppException('A text is too long', 'errorFileDamaged')
  return decoded(await file.read())
}

/** A picked file that is no archive. */
export async function readPicked(path: string): Promise<string> {
  if ((await stat(path)).size > longestText) throw new AppException('A text is too long', 'errorFileDamaged')
  return decoded(await readFile(path))
}

function decoded(bytes: Uint8Array): string {
  const text = new TextDecoder().decode(bytes)
  // Some diaries cut an emoji in two. That costs the sign, and not the years around it.
  const broken = text.match(/\ufffd/g)?.length ?? 0
  if (broken * 1000 > text.length) throw new AppException('A text is not written in UTF-8', 'errorEncoding')
  return text
}

/** The way of a name from the archive's top, or nothing when it leads out of it. Macs put a shadow beside each file. */
export function safeArchivePath(name: string): string | undefined {
  const parts: string[] = []
  const isAbsolute = /^([/\\]|[a-z]:)/i.test(name)
  if (isAbsolute || name.includes('\0')) return undefined
  for (const part of name.split(/[/\\]/)) {
    if (part === '..') {
      if (parts.pop() === undefined) return undefined
    } else if (part !== '' && part !== '.') parts.push(part)
  }
  // Macs write é in two signs, and the texts that name the file in one.
  return parts.join('/').normalize() || undefined
}

export const isSystemFile = (path: string): boolean =>
  /^(__MACOSX\/|(.*\/)?(\._[^/]*|\.DS_Store|Thumbs\.db)$)/.test(path)
