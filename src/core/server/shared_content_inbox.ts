import type { IncomingMessage, ServerResponse } from 'node:http'
import { pipeline } from 'node:stream/promises'
import { Busboy, type BusboyHeaders } from '@fastify/busboy'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import type { SharedContent } from '#common/files/shared_content.ts'
import { machineTime } from '#common/time/clock.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import { receiveFile } from './receive_file.ts'

/** Nobody shares a book as a text. */
const longestText = 1024 * 1024

/** Takes in what other programs share with the diary. It waits until a page asks for it, like files that were picked. */
export class SharedContentInbox {
  readonly #paths: PathHelper
  #waiting: readonly SharedContent[] = []
  #count = 0

  constructor(paths: PathHelper) {
    this.#paths = paths
  }

  /** The system posts it as a form, and then shows the page. */
  async receive(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const texts: string[] = []
    const files: Promise<ChosenFile>[] = []
    const form = new Busboy({
      headers: request.headers as BusboyHeaders,
      limits: { fieldSize: longestText },
    })
    form.on('field', (_, text) => texts.push(text.trim()))
    form.on('file', (_, content, name) => {
      const file = this.#keep(content, name)
      // The answer waits for it; until then nobody else must hear of a failure.
      file.catch(() => {})
      files.push(file)
    })
    await pipeline(request, form)
    const kept = await Promise.all(files)
    const share: SharedContent = {
      id: ++this.#count,
      // The same link often comes twice, as text and as link.
      text: [...new Set(texts)].filter(Boolean).join('\n'),
      files: kept.filter(({ size }) => size > 0),
    }
    this.#waiting = [...this.#waiting, share]
    response.writeHead(303, { Location: '/' }).end()
  }

  /** All of it, under the number of the latest. */
  get waiting(): SharedContent {
    return {
      id: this.#count,
      text: this.#waiting.flatMap(({ text }) => text || []).join('\n'),
      files: this.#waiting.flatMap(({ files }) => files),
    }
  }

  /** The diary has everything up to this one. What has come since stays. */
  forget(id: number): void {
    this.#waiting = this.#waiting.filter((share) => share.id > id)
  }

  async #keep(content: NodeJS.ReadableStream, name: string): Promise<ChosenFile> {
    const file = await receiveFile(this.#paths, content, name)
    return { ...file, name, lastModified: machineTime() }
  }
}
