import { statSync } from 'node:fs'
import { stat } from 'node:fs/promises'

/** After a power cut a file may have its name and nothing in it. */
export function hasContent(path: string): Promise<boolean> {
  return stat(path).then(
    ({ size }) => size > 0,
    () => false,
  )
}

export const hasContentNow = (path: string): boolean =>
  Boolean(statSync(path, { throwIfNoEntry: false })?.size)
