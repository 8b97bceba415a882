import { rm } from 'node:fs/promises'

/** Deletes a folder with its contents. Retries if another process is still writing into it. */
export function deleteDirectory(folder: string): Promise<void> {
  return rm(folder, { recursive: true, force: true, maxRetries: 2, retryDelay: 100 })
}
