import { createHash } from 'node:crypto'
import { existsSync } from 'node:fs'
import { stat } from 'node:fs/promises'
import { basename, join, parse } from 'node:path'
import { safeFileName } from '#core/files/safe_file_name.ts'
import { putInPlace, writeDraft } from '#core/files/write_whole.ts'
import { digestOf } from '#core/media/is_copy_of.ts'
import type { ArchivedFile } from './archive/archived_file.ts'

/** The name that a file gets in the diary, or nothing when its own is none. No way leads on from it. */
export function ownName(path: string): string | undefined {
  const name = path.slice(path.search(/[^/\\]*$/))
  return ['', '.', '..'].includes(name) ? undefined : safeFileName(name)
}

/** A file that lies in the image folder, but has no name of its own there yet. */
export interface MediaDraft {
  readonly path: string
  readonly size: number
  readonly digest: string
}

interface KeptFile {
  /** Its name in the image folder. */
  readonly path: string
  /** Whether the diary didn't have it before. */
  readonly isNew: boolean
}

export async function draftMedia(
  file: ArchivedFile,
  folder: string,
  signal: AbortSignal,
): Promise<MediaDraft> {
  const hash = createHash('sha256')
  const path = await writeDraft(join(folder, 'import'), (draft) =>
    file.read(async (piece) => {
      // A film can take minutes.
      signal.throwIfAborted()
      hash.update(piece)
      await draft.appendFile(piece)
    }),
  )
  return { path, size: file.size, digest: hash.digest('hex') }
}

/**
 * Gives a draft its name. The same picture, imported again, finds itself; another one of the same name gets a digest of
 * its own into it, so that nothing is ever replaced.
 */
export async function nameMedia(draft: MediaDraft, name: string, folder: string): Promise<KeptFile> {
  let isNew = true
  const path = await putInPlace(draft.path, async () => {
    const target = join(folder, name)
    if (!existsSync(target)) return target
    const { name: stem, ext } = parse(name)
    const own = (await isLike(target, draft)) ? name : `${stem}_${draft.digest.slice(0, 8)}${ext}`
    isNew = !existsSync(join(folder, own))
    return join(folder, own)
  })
  return { path: basename(path), isNew }
}

async function isLike(path: string, { size, digest }: MediaDraft): Promise<boolean> {
  return (await stat(path)).size === size && (await digestOf(path)) === digest
}
