import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import { AppDb } from '#core/db/app_db.ts'
import { AppHelper } from '#core/device/app_helper.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { DiaryHelper } from '#core/files/diary_helper.ts'
import type { Locator } from '#core/locator.ts'
import { DiaryMediaSave } from './diary_media_save.ts'
import type { MediaApi } from './media_api.ts'

export function createMediaApi(locator: Locator): MediaApi {
  const appHelper = locator.get(AppHelper)
  const db = () => locator.get(AppDb)
  const save = new DiaryMediaSave(appHelper, locator.get(AllowedPaths), locator.get(DiaryHelper), db)
  return {
    saveToLocal: (media, time) => save.saveToLocal(media, time),
    async deleteAvatar(path) {
      if (!/^image\/avatar\/[^/\\]+$/.test(path)) return
      // One that can't be deleted is in nobody's way.
      await rm(join(appHelper.dataRoot, path)).catch(() => {})
    },
  }
}
