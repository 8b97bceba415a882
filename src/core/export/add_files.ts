import { createReadStream } from 'node:fs'
import { readFile, stat } from 'node:fs/promises'
import { dirname } from 'node:path'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import type { ZipWriter } from './zip_writer.ts'

export interface ExportedFile {
  /** In the archive. */
  readonly name: string
  readonly find: () => Promise<string>
}

interface Found {
  readonly path: string
  readonly size: number
  readonly time: Date
  /** Not there for a file that is too large to be read at once. */
  readonly content?: Buffer
}

const largest = 4 << 20
const readAhead = 8

interface Options {
  readonly signal: AbortSignal
  onAdded(): void
  onMissing(name: string, error: unknown): void
}

/** Puts files into an archive. While one is written the next ones are read already. */
export async function addFiles(
  zip: ZipWriter,
  files: readonly ExportedFile[],
  { signal, onAdded, onMissing }: Options,
): Promise<void> {
  const coming: Promise<Found | { readonly error: unknown }>[] = []
  for (let at = 0; at < files.length; at++) {
    while (coming.length < readAhead && at + coming.length < files.length) {
      coming.push(read(files[at + coming.length] as ExportedFile).catch((error) => ({ error })))
    }
    const { name } = files[at] as ExportedFile
    const found = await (coming.shift() as (typeof coming)[0])
    signal.throwIfAborted()
    if ('error' in found) onMissing(name, found.error)
    else if (found.content) await zip.addStored(name, found.content, found.time)
    else await addLarge(zip, name, found, { signal, onMissing })
    onAdded()
  }
}

async function addLarge(
  zip: ZipWriter,
  name: string,
  { path, size, time }: Found,
  { signal, onMissing }: Omit<Options, 'onAdded'>,
): Promise<void> {
  try {
    await zip.addPieces(name, createReadStream(path, { highWaterMark: 1 << 20, signal }), size, time)
  } catch (error) {
    signal.throwIfAborted()
    // What was read until then stays in the archive, and no list names it.
    if ((error as NodeJS.ErrnoException).syscall === 'write') throw error
    onMissing(name, error)
  }
}

async function read({ find }: ExportedFile): Promise<Found> {
  const path = await find()
  const { size, mtime: time } = await stat(path)
  // The archive grows on the disk on which the diary lies.
  await ensureFreeSpace(dirname(path), size)
  return { path, size, time, ...(size <= largest && { content: await readFile(path) }) }
}
