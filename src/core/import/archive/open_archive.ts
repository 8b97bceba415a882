import { AppException } from '#common/errors/app_exception.ts'
import { reasonOf } from '#common/errors/error_reason.ts'
import { ArchiveThread } from './archive_thread.ts'
import type { ArchivedFile } from './archived_file.ts'
import { openTar } from './open_tar.ts'
import { openZip } from './open_zip.ts'
import { PackedFiles } from './packed_files.js'

/** A longer text is read while others go on. */
const longestAtOnce = 1 << 18

export interface Archive {
  readonly files: readonly ArchivedFile[]
  /** The names of those that were passed over because they lead out of the archive. */
  readonly refused: readonly string[]
  /** Puts files of it into a folder. */
  readonly takeInto: ArchiveThread['takeInto']
  close(): Promise<void>
}

/** Opens a ZIP or tar archive by the end of its name. A packed tar is unfolded below `folder` until it is closed. */
export async function openArchive(path: string, folder: string, signal?: AbortSignal): Promise<Archive> {
  const isTar = /(tar\.gz|tgz|tar\.bz2|tbz|tar\.xz|txz|tar)$/.test(path)
  if (!isTar && !path.endsWith('zip')) {
    const endings = 'Must end tar.gz, tgz, tar.bz2, tbz, tar.xz, txz, tar or zip.'
    throw new AppException(endings, 'errorArchiveEnding')
  }
  try {
    const { files, refused, close } = await (isTar ? openTar(path, folder, signal) : openZip(path, signal))
    const thread = new ArchiveThread(signal)
    const packed = new PackedFiles(() => signal?.aborted ?? false, longestAtOnce)
    return {
      files: files.map((file) => ({
        ...file,
        read: () => wholeOf(packed.contentOf(file.packed), file.size),
      })),
      refused,
      takeInto: (folder, wanted) => thread.takeInto(folder, wanted),
      async close() {
        packed.close()
        await thread.close()
        await close()
      },
    }
  } catch (error) {
    // Each library has words of its own for what is no archive.
    throw reasonOf(error) === 'errorUnexpected' ? new AppException(String(error), 'errorFileDamaged') : error
  }
}

async function wholeOf(pieces: AsyncIterable<Uint8Array>, size: number): Promise<Uint8Array> {
  const whole = new Uint8Array(size)
  let length = 0
  for await (const piece of pieces) {
    whole.set(piece, length)
    length += piece.length
  }
  return whole
}
