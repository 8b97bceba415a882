import { randomUUID } from 'node:crypto'
import { createWriteStream } from 'node:fs'
import { mkdir, readdir, rename, rm, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { safeFileName } from '#core/files/safe_file_name.ts'

const day = 86_400_000

/** Takes in the files that the person picks. They wait in a folder of their own until a feature copies them. */
export class Uploads {
  readonly #folder: string

  constructor(folder: string) {
    this.#folder = folder
  }

  /**
   * What has waited for a day was never used. The rest may belong to a page that outlived the core. What can't be deleted
   * stays, and is tried again at the next start.
   */
  async clear(): Promise<void> {
    for (const name of await readdir(this.#folder).catch(() => [])) {
      const own = join(this.#folder, name)
      const found = await stat(own).catch(() => undefined)
      // The files have the machine's own time, whatever the diary's clock says.
      if (found && found.mtimeMs < performance.timeOrigin - day) {
        await rm(own, { recursive: true }).catch(() => {})
      }
    }
  }

  async receive(request: IncomingMessage, response: ServerResponse, name: string): Promise<void> {
    const own = join(this.#folder, randomUUID())
    const path = join(own, safeFileName(name))
    let size: number
    try {
      await mkdir(own, { recursive: true })
      const file = createWriteStream(`${path}.part`)
      await pipeline(request, file)
      size = file.bytesWritten
      await rename(`${path}.part`, path)
    } catch (error) {
      await rm(own, { recursive: true, force: true })
      throw error
    }
    response.writeHead(200, { 'Content-Type': 'application/json' })
    response.end(JSON.stringify({ path, size }))
  }
}
