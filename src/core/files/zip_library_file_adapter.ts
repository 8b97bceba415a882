import type { FileHandle } from 'node:fs/promises'
import { Reader } from '@zip.js/zip.js'

/** Lets the ZIP library read parts of an archive, so that the whole file needn't be in memory. */
export class ZipLibraryFileAdapter extends Reader<FileHandle> {
  readonly #file: FileHandle

  constructor(file: FileHandle) {
    super(file)
    this.#file = file
  }

  override async init(): Promise<void> {
    this.size = (await this.#file.stat()).size
  }

  override async readUint8Array(position: number, length: number): Promise<Uint8Array> {
    const { buffer, bytesRead } = await this.#file.read(Buffer.alloc(length), 0, length, position)
    return buffer.subarray(0, bytesRead)
  }
}
