import { createHash } from 'node:crypto'
import { existsSync } from 'node:fs'
import { stat } from 'node:fs/promises'
import { basename, join, parse } from 'node:path'
import { safeFileName } from '#core/files/safe_file_name.ts'
import { writeWhole } from '#core/files/write_whole.ts'
import { digestOf } from '#core/media/is_copy_of.ts'
import type { ArchivedFile } from './archive/archived_file.ts'
import { ensureRoom } from './archive/ensure_room.ts'

/** The name that a file gets in the diary, or nothing when its own is none. No way leads on from it. */
export function ownName(path: string): string | undefined {
  const name = path.slice(path.search(/[^/\\]*$/))
  return ['', '.', '..'].includes(name) ? undefined : safeFileName(name)
}

/**
 * Writes a file into the image folder and answers its name there. The same picture, imported again, finds itself; another
 * one of the same name gets a digest of its own into it, so that nothing is ever replaced.
 */
export async function keepMedia(file: ArchivedFile, name: string, folder: string): Promise<string> {
  await ensureRoom(folder, file.size)
  const hash = createHash('sha256')
  const target = join(folder, name)
  const path = await writeWhole(
    target,
    (draft) =>
      file.read(async (piece) => {
        hash.update(piece)
        await draft.appendFile(piece)
      }),
    {
      async takeName() {
        const digest = hash.digest('hex')
        if (!existsSync(target) || (await isLike(target, file.size, digest))) return target
        const { name: stem, ext } = parse(name)
        return join(folder, `${stem}_${digest.slice(0, 8)}${ext}`)
      },
    },
  )
  return basename(path)
}

async function isLike(path: string, size: number, digest: string): Promise<boolean> {
  return (await stat(path)).size === size && (await digestOf(path)) === digest
}
