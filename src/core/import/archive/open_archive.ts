import { classifyError } from '#common/errors/error_reason.ts'
import { AppException } from '#common/errors/error_with_reason.ts'
import { ArchiveThread } from './archive_thread.ts'
import type { ArchivedFile } from './archived_file.ts'
import { openTar } from './open_tar.ts'
import { openZip } from './open_zip.ts'
import { PackedContentReader } from './packed_content_reader.js'

/** Size in bytes above which a file is streamed, so that reading it doesn't block the process. */
const maxUnstreamedSize = 1 << 18

export interface Archive {
  readonly files: readonly ArchivedFile[]
  /** Names of files that were skipped because their paths lead out of the archive. */
  readonly refused: readonly string[]
  /** Extracts files of the archive into a folder. */
  readonly extractInto: ArchiveThread['extractInto']
  close(): Promise<void>
}

/**
 * Opens a ZIP or tar archive, depending on its file extension. A compressed tar is unpacked into `folder` and stays there until
 * the archive is closed.
 */
export async function openArchive(path: string, folder: string, signal?: AbortSignal): Promise<Archive> {
  const isTar = /(tar\.gz|tgz|tar\.bz2|tbz|tar\.xz|txz|tar)$/.test(path)
  if (!isTar && !path.endsWith('zip')) {
    const endings = 'Must end tar.gz, tgz, tar.bz2, tbz, tar.xz, txz, tar or zip.'
    throw new AppException(endings, 'errorArchiveEnding')
  }
  try {
    const { files, refused, close } = await (isTar ? openTar(path, folder, signal) : openZip(path, signal))
    const thread = new ArchiveThread(signal)
    const packed = new PackedContentReader(() => signal?.aborted ?? false, maxUnstreamedSize)
    return {
      files: files.map((file) => ({
        ...file,
        read: () => concatChunks(packed.contentOf(file.packed), file.size),
      })),
      refused,
      extractInto: (folder, wanted) => thread.extractInto(folder, wanted),
      async close() {
        packed.close()
        await thread.close()
        await close()
      },
    }
  } catch (error) {
    // If a file isn't a valid archive, each library throws errors of its own. All of them are reported as a damaged file.
    throw classifyError(error) === 'errorUnexpected'
      ? new AppException(String(error), 'errorFileDamaged')
      : error
  }
}

async function concatChunks(chunks: AsyncIterable<Uint8Array>, size: number): Promise<Uint8Array> {
  const content = new Uint8Array(size)
  let length = 0
  for await (const chunk of chunks) {
    content.set(chunk, length)
    length += chunk.length
  }
  return content
}
