import { rmSync } from 'node:fs'
import { readdir, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { setImmediate } from 'node:timers/promises'
import { chunk } from '#common/collections/chunk.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import { systemTime } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'
import type { Jobs } from '#core/jobs/jobs.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import { assertNoRunningJob } from './assert_no_running_job.ts'
import { readFilesInUse } from './files_in_use.ts'

interface Parts {
  readonly db: () => AppDb
  readonly jobs: Jobs
  readonly settings: KeyValueStore
}

/** Number of unused files that are deleted at once. Then the app checks again which files are in use. */
const batchSize = 200

/**
 * Finds and deletes files in the image folder that nothing needs. Folders within it belong to the app and are ignored.
 * `unsaved` contains texts that the page hasn't saved yet.
 */
export class UnusedFiles {
  readonly #parts: Parts

  constructor(parts: Parts) {
    this.#parts = parts
  }

  /** Returns the unused files as media, newest first. */
  async find(unsaved: readonly string[]): Promise<DiaryMedia[]> {
    const { imageFolder } = this.#parts.db()
    const { isUsed } = this.#readUsage(unsaved)
    const files: DiaryMedia[] = []
    for (const entry of await readdir(imageFolder, { withFileTypes: true })) {
      const { name } = entry
      if (!entry.isFile() || name.startsWith('.') || isUsed(name)) continue
      const found = await stat(join(imageFolder, name)).catch(() => undefined)
      // A file that is less than a day old may be about to be added to an entry.
      if (!found || systemTime() - found.ctimeMs < aDay) continue
      const fileCreateTime = Math.trunc(found.mtimeMs) as Instant
      files.push(
        DiaryMedia.of({
          name,
          path: name,
          mediaType: pathToMediaType(name),
          size: found.size,
          fileCreateTime,
        }),
      )
    }
    return files.sort((a, b) => b.fileCreateTime - a.fileCreateTime)
  }

  /** Deletes the files with these names if they are still unused. */
  async delete(unsaved: readonly string[], wanted: readonly string[]): Promise<void> {
    const names = new Set(wanted)
    await this.#deleteIf((name) => names.has(name), unsaved)
  }

  /** Deletes the media of entries that were deleted for good, and media that were removed from other entries. */
  async deleteLeftBehind(unsaved: readonly string[]): Promise<void> {
    await this.#deleteIf(this.#readUsage(unsaved).isKnown, unsaved)
  }

  /**
   * Deletes the unused files that `isSelected` accepts. A file that an entry uses again meanwhile is kept. An error doesn't
   * prevent the deletion of the others.
   */
  async #deleteIf(isSelected: (name: string) => boolean, unsaved: readonly string[]): Promise<void> {
    const files = (await this.find(unsaved)).filter(({ path }) => isSelected(path))
    const failures: unknown[] = []
    for (const batch of chunk(files, batchSize)) {
      await setImmediate()
      // From this check to the deletion nothing is awaited, so no file can come into use in between.
      assertNoRunningJob(this.#parts.jobs)
      const { isUsed } = this.#readUsage(unsaved)
      const db = this.#parts.db()
      const unused = batch.flatMap(({ path }) => (isUsed(path) ? [] : join(db.imageFolder, path)))
      db.beforeFilesDeleted(unused)
      for (const file of unused) {
        try {
          rmSync(file, { force: true })
        } catch (error) {
          failures.push(error)
        }
      }
    }
    if (failures.length > 0) throw failures[0]
  }

  #readUsage(unsaved: readonly string[]) {
    const { db, settings } = this.#parts
    return readFilesInUse(db(), [JSON.stringify(settings.snapshot()), ...unsaved])
  }
}
