import { createReadStream, createWriteStream } from 'node:fs'
import { mkdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { Duplex, Readable, Transform } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { createGunzip } from 'node:zlib'
import tar from 'tar-stream'
import unbzip2 from 'unbzip2-stream'
import xz from 'xz-decompress'
import { draftSuffix } from '#core/files/atomic_files.ts'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import { type ArchiveListing, isSystemFile, safeArchivePath } from './archived_file.ts'

const decompressors: readonly (readonly [RegExp, () => NodeJS.ReadWriteStream])[] = [
  [/(tar\.gz|tgz)$/, createGunzip],
  [/(tar\.bz2|tbz)$/, unbzip2],
  [/(tar\.xz|txz)$/, () => Duplex.from(unxz)],
]

async function* unxz(source: AsyncIterable<Uint8Array>) {
  const packed = Readable.toWeb(Readable.from(source)) as ReadableStream
  yield* new xz.XzReadableStream(packed) as unknown as AsyncIterable<Uint8Array>
}

/** Opens a tar archive. Its files are read in place. A compressed archive is first unpacked into `folder` as one tar file. */
export async function openTar(path: string, folder: string, signal?: AbortSignal): Promise<ArchiveListing> {
  const close = () => rm(folder, { recursive: true, force: true })
  await close()
  try {
    const decompressor = decompressors.find(([ending]) => ending.test(path))?.[1]
    const plain = decompressor ? await decompress(path, decompressor(), folder, signal) : path
    return { ...(await listFiles(plain, signal)), close }
  } catch (error) {
    await close()
    throw error
  }
}

async function decompress(
  path: string,
  decompressor: NodeJS.ReadWriteStream,
  folder: string,
  signal?: AbortSignal,
): Promise<string> {
  await mkdir(folder, { recursive: true, mode: 0o700 })
  // Because of its suffix, the next start deletes this file if the core is killed during the import.
  const unpackedTar = join(folder, `unpacked.tar${draftSuffix}`)
  const target = createWriteStream(unpackedTar, { flags: 'wx', mode: 0o600 })
  await pipeline(createReadStream(path), decompressor, checkFreeSpace(folder), target, { signal })
  return unpackedTar
}

const bytesBetweenChecks = 8 << 20

/** Returns a stream that fails when the disk gets full: a small archive can unpack into a huge one. */
function checkFreeSpace(folder: string): Transform {
  let length = 0
  return new Transform({
    transform(chunk: Uint8Array, _, next) {
      length += chunk.length
      if (length < bytesBetweenChecks) return next(null, chunk)
      ensureFreeSpace(folder, length).then(() => next(null, chunk), next)
      length = 0
    },
  })
}

/** The tar library also sets the position of a file's content in the archive, but its types don't declare this. */
type Header = tar.Header & { readonly byteOffset: number }

/** Lists the files of a tar. The format has no table of contents, so the whole archive is read. */
async function listFiles(archive: string, signal?: AbortSignal): Promise<Omit<ArchiveListing, 'close'>> {
  const files: ArchiveListing['files'][number][] = []
  const refused: string[] = []
  const entries = tar.extract()
  // If reading the tar file fails, the loop over `entries` ends too, so the error is ignored here.
  pipeline(createReadStream(archive, { highWaterMark: 1 << 20 }), entries, { signal }).catch(() => {})
  for await (const entry of entries) {
    const { name, type, size = 0, byteOffset: start } = entry.header as Header
    const safePath = safeArchivePath(name)
    // Archives of a whole folder begin with an entry for the folder itself, "./". No file is missing without it.
    if (safePath === undefined && type !== 'directory') refused.push(name)
    if (safePath !== undefined && type === 'file' && !isSystemFile(safePath)) {
      const packed = { archive, start, isInZip: false, method: 'stored', packedSize: size, size } as const
      files.push({ path: safePath, size, packed })
    }
    entry.resume()
  }
  signal?.throwIfAborted()
  return { files, refused }
}
