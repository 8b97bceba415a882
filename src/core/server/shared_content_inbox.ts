import { randomUUID } from 'node:crypto'
import { existsSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { Busboy, type BusboyHeaders } from '@fastify/busboy'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import type { ContentFromOtherApp } from '#common/files/content_from_other_app.ts'
import { isJsonObject } from '#common/records/json_members.ts'
import { systemTime } from '#common/time/clock.ts'
import type { PathHelper } from '#core/files/app_folder_paths.ts'
import { BackedUpJsonFile } from '#core/settings/backed_up_json_file.ts'
import { receiveFile } from './receive_file.ts'

/** Maximum length of a shared text in bytes. Longer ones are refused. */
const maxTextLength = 4 * 1024 * 1024

type SharedContent = Omit<ContentFromOtherApp, 'id'>

const isSharedContent = (value: unknown): value is SharedContent =>
  isJsonObject(value) && typeof value.text === 'string' && Array.isArray(value.files)

/**
 * Receives texts and files that other apps share with the diary, and keeps them on the disk until the page has saved them. The
 * core may end before that, for example while the diary is locked.
 */
export class SharedContentInbox {
  readonly #paths: PathHelper
  /** Shared content by its id, oldest first. */
  readonly #contents: BackedUpJsonFile<SharedContent>

  private constructor(paths: PathHelper, contents: BackedUpJsonFile<SharedContent>) {
    this.#paths = paths
    this.#contents = contents
  }

  static async open(paths: PathHelper): Promise<SharedContentInbox> {
    const path = join(await paths.appSupportPath(), 'shared_content.json')
    return new SharedContentInbox(paths, await BackedUpJsonFile.open(path, isSharedContent))
  }

  /**
   * Handles the form that the device posts when the user shares something with the diary. The response leads to the diary's
   * page.
   */
  async receive(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const texts: string[] = []
    let isTooLong = false
    const files: Promise<ChosenFile>[] = []
    const form = new Busboy({
      headers: request.headers as BusboyHeaders,
      limits: { fieldSize: maxTextLength },
    })
    form.on('field', (_, text, __, isCut) => {
      texts.push(text.trim())
      isTooLong ||= isCut
    })
    form.on('file', (_, content, name) => {
      const file = this.#storeFile(content, name)
      // `Promise.all` below reports errors. Without this handler, an earlier error would count as an unhandled rejection.
      file.catch(() => {})
      files.push(file)
    })
    await pipeline(request, form)
    const kept = await Promise.all(files)
    if (isTooLong) throw new Error('The shared text is too long')
    this.#contents.set(randomUUID(), {
      // Many apps send the same link twice, as text and as URL.
      text: [...new Set(texts)].filter(Boolean).join('\n'),
      files: kept.filter(({ size }) => size > 0),
    })
    await this.#flushed()
    response.writeHead(303, { Location: '/' }).end()
  }

  /** Returns all shared content that the page hasn't saved yet, joined to one item. Its id is that of the latest share. */
  get waiting(): ContentFromOtherApp {
    const contents = this.#contents.snapshot()
    const all = Object.values(contents)
    return {
      id: Object.keys(contents).at(-1) ?? '',
      text: all.flatMap(({ text }) => text || []).join('\n'),
      // The files are in the temporary folder, which the user may have emptied.
      files: all.flatMap(({ files }) => files).filter(({ path }) => existsSync(path)),
    }
  }

  /** Removes shared content up to this id, after the page has saved it. Newer content stays. */
  async forget(id: string): Promise<void> {
    const ids = Object.keys(this.#contents.snapshot())
    for (const old of ids.slice(0, ids.indexOf(id) + 1)) this.#contents.remove(old)
    await this.#flushed()
  }

  /** Waits until all changes are on the disk. Errors are ignored, because the page gets the content from memory. */
  #flushed = () => this.#contents.flushed().catch(() => {})

  async #storeFile(content: NodeJS.ReadableStream, name: string): Promise<ChosenFile> {
    const file = await receiveFile(this.#paths, content, name)
    return { ...file, name, lastModified: systemTime() }
  }
}
