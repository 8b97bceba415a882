import { createReadStream, createWriteStream } from 'node:fs'
import { mkdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { Duplex, Readable, Transform } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { createGunzip } from 'node:zlib'
import tar from 'tar-stream'
import unbzip2 from 'unbzip2-stream'
import xz from 'xz-decompress'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import { type ArchiveContent, isSystemFile, safeArchivePath } from './archived_file.ts'

const unpackers: readonly (readonly [RegExp, () => NodeJS.ReadWriteStream])[] = [
  [/(tar\.gz|tgz)$/, createGunzip],
  [/(tar\.bz2|tbz)$/, unbzip2],
  [/(tar\.xz|txz)$/, () => Duplex.from(unxz)],
]

async function* unxz(source: AsyncIterable<Uint8Array>) {
  const packed = Readable.toWeb(Readable.from(source)) as ReadableStream
  yield* new xz.XzReadableStream(packed) as unknown as AsyncIterable<Uint8Array>
}

/** Its files are read where they lie. A packed one goes into a folder first, as one file. */
export async function openTar(path: string, folder: string, signal?: AbortSignal): Promise<ArchiveContent> {
  const close = () => rm(folder, { recursive: true, force: true })
  await close()
  try {
    const unpack = unpackers.find(([ending]) => ending.test(path))?.[1]
    const plain = unpack ? await unpacked(path, unpack(), folder, signal) : path
    return { ...(await filesIn(plain, signal)), close }
  } catch (error) {
    await close()
    throw error
  }
}

async function unpacked(
  path: string,
  unpack: NodeJS.ReadWriteStream,
  folder: string,
  signal?: AbortSignal,
): Promise<string> {
  await mkdir(folder, { recursive: true, mode: 0o700 })
  const own = join(folder, 'unpacked.tar')
  const target = createWriteStream(own, { flags: 'wx', mode: 0o600 })
  await pipeline(createReadStream(path), unpack, whileThereIsRoom(folder), target, { signal })
  return own
}

const betweenLooks = 8 << 20

/** A small archive can unfold into one that fills the disk. */
function whileThereIsRoom(folder: string): Transform {
  let length = 0
  return new Transform({
    transform(piece: Uint8Array, _, next) {
      length += piece.length
      if (length < betweenLooks) return next(null, piece)
      ensureFreeSpace(folder, length).then(() => next(null, piece), next)
      length = 0
    },
  })
}

/** The library notes where a file's content begins, and its types don't say so. */
type Header = tar.Header & { readonly byteOffset: number }

/** A tar has no list of its files: it is read from its beginning to its end. */
async function filesIn(archive: string, signal?: AbortSignal): Promise<Omit<ArchiveContent, 'close'>> {
  const files: ArchiveContent['files'][number][] = []
  const refused: string[] = []
  const entries = tar.extract()
  // Whatever ends it too early ends the loop.
  pipeline(createReadStream(archive, { highWaterMark: 1 << 20 }), entries, { signal }).catch(() => {})
  for await (const entry of entries) {
    const { name, type, size = 0, byteOffset: start } = entry.header as Header
    const way = safeArchivePath(name)
    if (way === undefined) refused.push(name)
    else if (type === 'file' && !isSystemFile(way)) {
      const packed = { archive, start, isInZip: false, method: 'stored', packedSize: size, size } as const
      files.push({ path: way, size, packed })
    }
    entry.resume()
  }
  signal?.throwIfAborted()
  return { files, refused }
}
