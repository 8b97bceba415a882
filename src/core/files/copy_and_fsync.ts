import { closeSync, copyFileSync, fsyncSync, openSync } from 'node:fs'

/** Copies a file synchronously and flushes it to the disk. Asynchronous code uses `copyAtomically`. */
export function copyAndFsync(source: string, target: string): void {
  copyFileSync(source, target)
  fsyncFile(target)
}

/** Flushes a file: returns when its content is on the disk. */
export function fsyncFile(path: string): void {
  const file = openSync(path, 'r+')
  try {
    fsyncSync(file)
  } finally {
    closeSync(file)
  }
}
