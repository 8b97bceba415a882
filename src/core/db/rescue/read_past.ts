import { closeSync, fstatSync, openSync, readFileSync, readSync } from 'node:fs'

/** A whole file. What the disk itself can't read any more is empty. */
export function readPast(path: string): Buffer {
  try {
    return readFileSync(path)
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EIO') throw error
  }
  const file = openSync(path, 'r')
  try {
    const length = 4096
    const pieces = Array.from({ length: Math.ceil(fstatSync(file).size / length) }, (_, index) =>
      readPiece(file, index * length, length),
    )
    return Buffer.concat(pieces)
  } finally {
    closeSync(file)
  }
}

/** Is empty, too, where the file has ended. */
export function readPiece(file: number, position: number, length: number): Buffer {
  const piece = Buffer.alloc(length)
  try {
    readSync(file, piece, { position })
    return piece
  } catch {
    return Buffer.alloc(length)
  }
}
