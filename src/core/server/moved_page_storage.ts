import { existsSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { json } from 'node:stream/consumers'
import { isJsonObject } from '#common/records/json_members.ts'
import { RecordFile } from '#core/settings/record_file.ts'

const isText = (value: unknown): value is string => typeof value === 'string'

/**
 * What pages at the diary's earlier address had kept in the browser for the next page. The present address has a storage of
 * its own, so it waits here until a page there has it.
 */
export class MovedPageStorage {
  readonly #path: string
  #opened: Promise<RecordFile<string>> | undefined

  constructor(path: string) {
    this.#path = path
  }

  /** Answers when it is on the disk: the page then forgets it. */
  async receive(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const [file, kept] = [await this.#open(), await json(request)]
    for (const [name, text] of Object.entries(isJsonObject(kept) ? kept : {})) {
      if (isText(text)) file.set(name, text)
    }
    await file.flushed()
    response.writeHead(204).end()
  }

  async all(): Promise<Readonly<Record<string, string>>> {
    // Most diaries never had another address.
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
