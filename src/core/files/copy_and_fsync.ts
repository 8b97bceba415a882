import { closeSync, copyFileSync, fsyncSync, openSync } from 'node:fs'

/** A copy that is on the disk when this returns, for what may not wait. Others use `copyAtomically`. */
export function copyAndFsync(source: string, target: string): void {
  copyFileSync(source, target)
  fsyncFile(target)
}

/** Waits until all that was written into a file is on the disk. */
export function fsyncFile(path: string): void {
  const file = openSync(path, 'r+')
  try {
    fsyncSync(file)
  } finally {
    closeSync(file)
  }
}
