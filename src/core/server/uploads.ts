import { readdir, rm, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { systemTime } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import type { PathHelper } from '#core/files/app_folder_paths.ts'
import { receiveFile } from './receive_file.ts'

/** Receives files that the user picks, and keeps them in a temporary folder until a feature copies them. */
export class Uploads {
  readonly #paths: PathHelper

  constructor(paths: PathHelper) {
    this.#paths = paths
  }

  /**
   * Deletes picked files that are older than a week. Newer ones may still be needed by a page that has stayed open while the
   * core restarted, or by an unsaved entry. If a file can't be deleted, the next call tries again.
   */
  async clear(): Promise<void> {
    const { picked } = this.#paths
    for (const name of await readdir(picked).catch(() => [])) {
      const own = join(picked, name)
      const found = await stat(own).catch(() => undefined)
      // File times come from the computer's clock, which can differ from the diary's clock.
      if (found && found.mtimeMs < systemTime() - 7 * aDay) {
        await rm(own, { recursive: true }).catch(() => {})
      }
    }
  }

  async receive(request: IncomingMessage, response: ServerResponse, name: string): Promise<void> {
    const file = await receiveFile(this.#paths, request, name)
    response.writeHead(200, { 'Content-Type': 'application/json' })
    response.end(JSON.stringify(file))
  }
}
