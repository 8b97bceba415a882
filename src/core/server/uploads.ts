import { readdir, rm, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { aDay } from '#common/time/durations.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import { receiveFile } from './receive_file.ts'

/** Takes in the files that the person picks. They wait in a folder of their own until a feature copies them. */
export class Uploads {
  readonly #paths: PathHelper

  constructor(paths: PathHelper) {
    this.#paths = paths
  }

  /**
   * What has waited for a week was never used. The rest may belong to a page that outlived the core, or to an entry that
   * the next page saves. What can't be deleted stays, and is tried again at the next start.
   */
  async clear(): Promise<void> {
    const { picked } = this.#paths
    for (const name of await readdir(picked).catch(() => [])) {
      const own = join(picked, name)
      const found = await stat(own).catch(() => undefined)
      // The files have the machine's own time, whatever the diary's clock says.
      if (found && found.mtimeMs < performance.timeOrigin - 7 * aDay) {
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
