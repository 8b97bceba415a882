import { closeSync, copyFileSync, fsyncSync, openSync } from 'node:fs'

/** Copies a file and flushes it, for synchronous code. Other code uses `copyAtomically`. */
export function copyAndFsync(source: string, target: string): void {
  copyFileSync(source, target)
  fsyncFile(target)
}

/** Waits until the content of a file is on the disk. */
export function fsyncFile(path: string): void {
  const file = openSync(path, 'r+')
  try {
    fsyncSync(file)
  } finally {
    closeSync(file)
  }
}
