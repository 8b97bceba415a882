/*
 * Lets tests run a whole import and compare the outcome as plain strings. A test opens a device,
 * hands over the content of a file or an archive, waits for the background job and then reads the
 * entries back from the database. The helpers share the device's home folder, job list and
 * database, so several imports in one test build on each other.
 */
import { mkdir, readdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { TextReader, Uint8ArrayReader, Uint8ArrayWriter, ZipWriter } from '@zip.js/zip.js'
import { onTestFinished, vi } from 'vitest'
import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import { type ImportOutcome, type ImportSource, importJobKind } from '#common/jobs/import_job.ts'
import type { Job } from '#common/jobs/job.ts'
import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import { setCurrentLanguage } from '#common/texts/language.ts'
import { now } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { type TestDevice, testDevice } from '#core/sync/test_device.ts'

/** Contents of the files in a test archive, by file name. */
export type Files = Readonly<Record<string, string | Uint8Array>>

export async function zipOf(files: Files, options = {}): Promise<Uint8Array> {
  const zip = new ZipWriter(new Uint8ArrayWriter())
  for (const [name, content] of Object.entries(files)) {
    const reader = typeof content === 'string' ? new TextReader(content) : new Uint8ArrayReader(content)
    await zip.add(name, reader, options)
  }
  // Closing writes the directory of the archive and returns its bytes; without it the ZIP file is
  // incomplete.
  return zip.close()
}

/** Returns a test device with an empty diary, and functions that import into it. */
export async function openImportDevice() {
  const device = await testDevice('Phone', {})
  setCurrentLanguage('en')
  // The language outlives a single test, so it is set back even if the test fails. The hook needs
  // a running test, so this function can't be called outside one.
  onTestFinished(() => setCurrentLanguage('zh'))
  // Adds the helpers to the device object itself, so a test reaches both through one value.
  return Object.assign(device, importHelpers(device))
}

function importHelpers({ home, locator, api, db }: TestDevice) {
  // Takes the first import job in the order of the list, or undefined before any import has
  // started.
  const latest = () =>
    locator
      .get(Jobs)
      .list()
      .find(({ kind }) => kind === importJobKind.name) as Job<ImportOutcome> | undefined

  return {
    latest,

    /** Starts an import as the page does after a file was picked. */
    async startImport(
      source: ImportSource,
      name: string,
      content: Files | string | Uint8Array,
    ): Promise<void> {
      const folder = join(home, 'tmp/picked')
      await mkdir(folder, { recursive: true })
      // A byte array is an object too, so it must be told apart from a record of files, which is
      // zipped first.
      const isFile = typeof content === 'string' || content instanceof Uint8Array
      await writeFile(join(folder, name), isFile ? content : await zipOf(content as Files))
      // Only starts the job. The result isn't there until `waitForImport` has returned.
      api.import.start(source, join(folder, name), now())
    },

    async waitForImport(): Promise<Job<ImportOutcome>> {
      // Without any job the status is undefined, which also ends the wait, so an import must have
      // been started before.
      await vi.waitUntil(() => latest()?.status !== 'running', { interval: 2 })
      return latest() as Job<ImportOutcome>
    },

    async importFile(
      source: ImportSource,
      name: string,
      content: Files | string | Uint8Array,
    ): Promise<string> {
      // The helpers are reached through `this`, so this method must be called on the device and
      // not taken out of it.
      await this.startImport(source, name, content)
      const { status, result, reason } = await this.waitForImport()
      // A job without a message yields its status and reason, so a test can check failures as
      // strings too.
      return result?.message ?? `${status}: ${reason}`
    },

    /** Returns the entries of the test diary as short texts. */
    entries(): string[] {
      const tags = new Map(db.diaryTagDao.getUnDeletedTags().map((tag) => [tag.id, tag]))
      // Climbs to the topmost parent: tag b below tag a becomes a/b.
      const nameOf = (id: string): string => {
        const tag = tags.get(id)
        return tag?.parentTagId ? `${nameOf(tag.parentTagId)}/${tag.tag}` : (tag?.tag ?? '')
      }
      return db.diaryPieceDao.getDiaries().map((diary) => {
        const { event, mood, weather, location, rels, medias, comments, wordCount } = diary
        const parts = [
          TimeHelper.formatFullTime(DiaryMapper.datetime(diary)),
          QuillDocumentHelper.diaryToPlainText(event).trim().replaceAll('\n', '/'),
          [mood, weather, location].filter(Boolean).join(' '),
          rels.flatMap(({ tagId }) => (tags.has(tagId) ? `#${nameOf(tagId)}` : [])).join(' '),
          medias.map(({ path }) => path).join(' '),
          comments
            .map(({ comment, createTime }) => `${TimeHelper.formatFullTime(createTime)} ${comment}`)
            .join(' '),
          String(wordCount),
        ]
        // Empty parts vanish along with their separator, but the word count is already a string,
        // so even "0" stays as the last part.
        return parts.filter(Boolean).join(' | ')
      })
    },

    // Sorted because `readdir` promises no order. Names without a dot are left out.
    images: async () =>
      (await readdir(join(home, 'documents/image'))).filter((name) => name.includes('.')).sort(),
  }
}
