import { createReadStream } from 'node:fs'
import { readFile, stat } from 'node:fs/promises'
import { dirname } from 'node:path'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import type { ZipWriter } from './zip_writer.ts'

interface ExportedFile {
  /** Path that the file gets in the ZIP archive. */
  readonly name: string
  readonly find: () => Promise<string>
}

interface FoundFile {
  readonly path: string
  readonly size: number
  readonly time: Date
  /** Content of a small file. Large ones are streamed and never read into memory as a whole. */
  readonly content?: Buffer
}

const maxBufferedSize = 4 << 20
const readAhead = 8

interface Options {
  readonly signal: AbortSignal
  onAdded(): void
  onMissing(name: string, error: unknown): void
}

/** Adds files to a ZIP archive. While one file is written, the next ones are already being read. */
export async function addFilesToZip(
  zip: ZipWriter,
  files: readonly ExportedFile[],
  { signal, onAdded, onMissing }: Options,
): Promise<void> {
  const pending: Promise<FoundFile | { readonly error: unknown }>[] = []
  for (let index = 0; index < files.length; index++) {
    while (pending.length < readAhead && index + pending.length < files.length) {
      pending.push(read(files[index + pending.length] as ExportedFile).catch((error) => ({ error })))
    }
    const { name } = files[index] as ExportedFile
    const found = await (pending.shift() as (typeof pending)[0])
    signal.throwIfAborted()
    if ('error' in found) onMissing(name, found.error)
    else if (found.content) await zip.addStored(name, found.content, found.time)
    else await addStreamed(zip, name, found, { signal, onMissing })
    onAdded()
  }
}

async function addStreamed(
  zip: ZipWriter,
  name: string,
  { path, size, time }: FoundFile,
  { signal, onMissing }: Omit<Options, 'onAdded'>,
): Promise<void> {
  try {
    await zip.addStream(name, createReadStream(path, { highWaterMark: 1 << 20, signal }), size, time)
  } catch (error) {
    signal.throwIfAborted()
    // If a file can't be read to its end, the part that was written stays in the archive, but isn't listed in the archive's
    // directory.
    if ((error as NodeJS.ErrnoException).syscall === 'write') throw error
    onMissing(name, error)
  }
}

async function read({ find }: ExportedFile): Promise<FoundFile> {
  const path = await find()
  const { size, mtime: time } = await stat(path)
  // The archive is written to the same disk as this file, so the disk needs space for a copy of the file.
  await ensureFreeSpace(dirname(path), size)
  return { path, size, time, ...(size <= maxBufferedSize && { content: await readFile(path) }) }
}
