import type { IncomingMessage, ServerResponse } from 'node:http'
import { pipeline } from 'node:stream/promises'
import { Busboy, type BusboyHeaders } from '@fastify/busboy'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import type { ContentFromOtherApp } from '#common/files/content_from_other_app.ts'
import { systemTime } from '#common/time/clock.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import { receiveFile } from './receive_file.ts'

/** Maximum length of a shared text in bytes. The rest is cut off. */
const maxTextLength = 1024 * 1024

/** Receives texts and files that other apps share with the diary, and keeps them until the page has saved them. */
export class SharedContentInbox {
  readonly #paths: PathHelper
  #waiting: readonly ContentFromOtherApp[] = []
  #count = 0

  constructor(paths: PathHelper) {
    this.#paths = paths
  }

  /**
   * Handles the form that the device posts when the user shares something with the diary. The response leads to the diary's
   * page.
   */
  async receive(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const texts: string[] = []
    const files: Promise<ChosenFile>[] = []
    const form = new Busboy({
      headers: request.headers as BusboyHeaders,
      limits: { fieldSize: maxTextLength },
    })
    form.on('field', (_, text) => texts.push(text.trim()))
    form.on('file', (_, content, name) => {
      const file = this.#storeFile(content, name)
      // `Promise.all` below reports errors. Without this handler, an earlier error would count as an unhandled rejection.
      file.catch(() => {})
      files.push(file)
    })
    await pipeline(request, form)
    const kept = await Promise.all(files)
    const share: ContentFromOtherApp = {
      id: ++this.#count,
      // Many apps send the same link twice, as text and as URL.
      text: [...new Set(texts)].filter(Boolean).join('\n'),
      files: kept.filter(({ size }) => size > 0),
    }
    this.#waiting = [...this.#waiting, share]
    response.writeHead(303, { Location: '/' }).end()
  }

  /** Returns all shared content that the page hasn't saved yet, joined to one item. Its id is that of the latest share. */
  get waiting(): ContentFromOtherApp {
    return {
      id: this.#count,
      text: this.#waiting.flatMap(({ text }) => text || []).join('\n'),
      files: this.#waiting.flatMap(({ files }) => files),
    }
  }

  /** Removes shared content up to this id, after the page has saved it. Newer content stays. */
  forget(id: number): void {
    this.#waiting = this.#waiting.filter((share) => share.id > id)
  }

  async #storeFile(content: NodeJS.ReadableStream, name: string): Promise<ChosenFile> {
    const file = await receiveFile(this.#paths, content, name)
    return { ...file, name, lastModified: systemTime() }
  }
}
