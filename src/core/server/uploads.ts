import { randomUUID } from 'node:crypto'
import { createWriteStream } from 'node:fs'
import { mkdir, rename, rm } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import type { AllowedPaths } from '../files/allowed_paths.ts'
import { safeFileName } from '../files/safe_file_name.ts'

/** Takes in the files that the person picks. They wait in a folder of their own until a feature copies them. */
export class Uploads {
  readonly #folder: string
  readonly #paths: AllowedPaths

  constructor(folder: string, paths: AllowedPaths) {
    this.#folder = folder
    this.#paths = paths
  }

  /** What an earlier run left behind was never used. */
  async clear(): Promise<void> {
    await rm(this.#folder, { recursive: true, force: true })
  }

  async receive(request: IncomingMessage, response: ServerResponse, name: string): Promise<void> {
    const own = join(this.#folder, randomUUID())
    const path = join(own, safeFileName(name))
    try {
      await mkdir(own, { recursive: true })
      await pipeline(request, createWriteStream(`${path}.part`))
      await rename(`${path}.part`, path)
    } catch (error) {
      await rm(own, { recursive: true, force: true })
      throw error
    }
    this.#paths.allowPicked(path)
    response.writeHead(200, { 'Content-Type': 'application/json' })
    response.end(JSON.stringify({ path }))
  }
}
