import { closeSync, copyFileSync, fsyncSync, openSync } from 'node:fs'

/** A copy that is on the disk when this returns, for what may not wait. Others use `copyWhole`. */
export function copyFlushed(source: string, target: string): void {
  copyFileSync(source, target)
  const file = openSync(target, 'r+')
  try {
    fsyncSync(file)
  } finally {
    closeSync(file)
  }
}
