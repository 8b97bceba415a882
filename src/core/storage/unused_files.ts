import { rmSync } from 'node:fs'
import { readdir, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { setImmediate } from 'node:timers/promises'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import { machineTime } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { chunk } from '#core/jobs/chunk.ts'
import type { Jobs } from '#core/jobs/jobs.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import { assertNoRunningJob } from './assert_no_running_job.ts'
import { readFileUsage } from './file_usage.ts'

interface Parts {
  readonly db: () => AppDb
  readonly jobs: Jobs
  readonly settings: KeyValueStore
}

/** Between two looks at what is used. */
const atOnce = 200

/**
 * Files of the image folder that nothing needs. What the diary itself keeps there lies in folders below it. `unsaved` is
 * what the page has of entries that the diary doesn't have yet.
 */
export class UnusedFiles {
  readonly #parts: Parts

  constructor(parts: Parts) {
    this.#parts = parts
  }

  /** As media, the newest first. */
  async find(unsaved: readonly string[]): Promise<DiaryMedia[]> {
    const { imageFolder } = this.#parts.db()
    const { isUsed } = this.#names(unsaved)
    const files: DiaryMedia[] = []
    for (const entry of await readdir(imageFolder, { withFileTypes: true })) {
      const { name } = entry
      if (!entry.isFile() || name.startsWith('.') || isUsed(name)) continue
      const found = await stat(join(imageFolder, name)).catch(() => undefined)
      // What has just come may be on its way into an entry.
      if (!found || machineTime() - found.ctimeMs < aDay) continue
      const fileCreateTime = Math.trunc(found.mtimeMs) as Millis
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

  /** The wanted files that are still unused. */
  async delete(unsaved: readonly string[], wanted: readonly string[]): Promise<void> {
    const names = new Set(wanted)
    await this.#deleteIf((name) => names.has(name), unsaved)
  }

  /** What entries had that are deleted for good, and what was taken out of others. */
  async deleteLeftBehind(unsaved: readonly string[]): Promise<void> {
    await this.#deleteIf(this.#names(unsaved).isKnown, unsaved)
  }

  /** An entry that takes one back meanwhile keeps it. What can't be deleted holds up no others. */
  async #deleteIf(isMeant: (name: string) => boolean, unsaved: readonly string[]): Promise<void> {
    const files = (await this.find(unsaved)).filter(({ path }) => isMeant(path))
    const failures: unknown[] = []
    for (const some of chunk(files, atOnce)) {
      await setImmediate()
      // Nobody else has a turn between the look and the deletion.
      assertNoRunningJob(this.#parts.jobs)
      const { isUsed } = this.#names(unsaved)
      const db = this.#parts.db()
      const leaving = some.flatMap(({ path }) => (isUsed(path) ? [] : join(db.imageFolder, path)))
      db.beforeFilesDeleted(leaving)
      for (const file of leaving) {
        try {
          rmSync(file, { force: true })
        } catch (error) {
          failures.push(error)
        }
      }
    }
    if (failures.length > 0) throw failures[0]
  }

  #names(unsaved: readonly string[]) {
    const { db, settings } = this.#parts
    return readFileUsage(db(), [JSON.stringify(settings.snapshot()), ...unsaved])
  }
}
