import { existsSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { json } from 'node:stream/consumers'
import { isJsonObject } from '#common/records/json_members.ts'
import { RecordFile } from '#core/settings/record_file.ts'

const isText = (value: unknown): value is string => typeof value === 'string'

/**
 * Browser storage of pages at the diary's previous address. The browser gives the new address its own storage, so the data is
 * kept here until a page at the new address has fetched it.
 */
export class MovedPageStorage {
  readonly #path: string
  #opened: Promise<RecordFile<string>> | undefined

  constructor(path: string) {
    this.#path = path
  }

  /** Responds after the data is on the disk, because the page then deletes its own copy. */
  async receive(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const [file, kept] = [await this.#open(), await json(request)]
    for (const [name, text] of Object.entries(isJsonObject(kept) ? kept : {})) {
      if (isText(text)) file.set(name, text)
    }
    await file.flushed()
    response.writeHead(204).end()
  }

  async all(): Promise<Readonly<Record<string, string>>> {
    // Most diaries have never changed their address, so don't create a file.
    return existsSync(this.#path) ? (await this.#open()).snapshot() : {}
  }

  async forget(names: readonly string[]): Promise<void> {
    const file = await this.#open()
    for (const name of names) file.remove(name)
    await file.flushed()
  }

  #open(): Promise<RecordFile<string>> {
    this.#opened ??= RecordFile.open(this.#path, isText)
    return this.#opened
  }
}
