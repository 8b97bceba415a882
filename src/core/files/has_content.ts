import { statSync } from 'node:fs'
import { stat } from 'node:fs/promises'

/** Whether the file exists and isn't empty. A power cut can leave a file with a name but without content. */
export function hasContent(path: string): Promise<boolean> {
  return stat(path).then(
    ({ size }) => size > 0,
    () => false,
  )
}

export const hasContentSync = (path: string): boolean =>
  Boolean(statSync(path, { throwIfNoEntry: false })?.size)
