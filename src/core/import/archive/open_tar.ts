import { createReadStream } from 'node:fs'
import { mkdir, open, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { Duplex, PassThrough, Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { createGunzip } from 'node:zlib'
import tar from 'tar-stream'
import unbzip2 from 'unbzip2-stream'
import xz from 'xz-decompress'
import { ensureRoom } from '#core/files/ensure_room.ts'
import { type ArchiveContent, isShadow, wayWithin } from './archived_file.ts'

const unpackers: readonly (readonly [RegExp, () => NodeJS.ReadWriteStream])[] = [
  [/(tar\.gz|tgz)$/, createGunzip],
  [/(tar\.bz2|tbz)$/, unbzip2],
  [/(tar\.xz|txz)$/, () => Duplex.from(unxz)],
]

async function* unxz(source: AsyncIterable<Uint8Array>) {
  const packed = Readable.toWeb(Readable.from(source)) as ReadableStream
  yield* new xz.XzReadableStream(packed) as unknown as AsyncIterable<Uint8Array>
}

/**
 * A tar has no list of its files, and a packed one can only be read from its beginning. So they go into a folder first,
 * under numbers: the names stay within the archive.
 */
export async function openTar(path: string, folder: string, signal?: AbortSignal): Promise<ArchiveContent> {
  const files: ArchiveContent['files'][number][] = []
  const refused: string[] = []
  const close = () => rm(folder, { recursive: true, force: true })
  /** A file whose archive breaks off doesn't end by itself. */
  const broken = new AbortController()
  const stop = signal ? AbortSignal.any([signal, broken.signal]) : broken.signal
  await close()
  await mkdir(folder, { recursive: true, mode: 0o700 })
  try {
    const unpack = unpackers.find(([ending]) => ending.test(path))?.[1] ?? (() => new PassThrough())
    const entries = tar.extract()
    pipeline(createReadStream(path), unpack(), entries).catch((error) => broken.abort(error))
    for await (const entry of entries) {
      signal?.throwIfAborted()
      const { name, type, size = 0 } = entry.header
      const way = wayWithin(name)
      if (way === undefined) refused.push(name)
      if (way === undefined || type !== 'file' || isShadow(way)) {
        entry.resume()
        continue
      }
      await ensureRoom(folder, size)
      const own = join(folder, String(files.length))
      await pipeline(entry, (await open(own, 'wx', 0o600)).createWriteStream(), { signal: stop })
      const packed = {
        archive: own,
        start: 0,
        isInZip: false,
        method: 'stored',
        packedSize: size,
        size,
      } as const
      files.push({ path: way, size, packed })
    }
    return { files, refused, close }
  } catch (error) {
    await close()
    throw error
  }
}
