import { basename, extname } from 'node:path'
import type { DiaryMedia } from '../../common/records/diary_media.ts'
import type { Millis } from '../../common/time/millis.ts'
import { wallClock } from '../../common/time/wall_clock.ts'
import type { AppHelper } from '../device/app_helper.ts'
import { type AllowedPaths, PathRefused } from '../files/allowed_paths.ts'
import type { DiaryHelper } from '../files/diary_helper.ts'
import { copyInto } from '../files/media_saver.ts'

/** Takes what was picked, shot or recorded into the diary's own image folder. */
export class DiaryMediaSave {
  readonly #appHelper: AppHelper
  readonly #allowed: AllowedPaths
  readonly #diaryHelper: DiaryHelper

  constructor(appHelper: AppHelper, allowed: AllowedPaths, diaryHelper: DiaryHelper) {
    this.#appHelper = appHelper
    this.#allowed = allowed
    this.#diaryHelper = diaryHelper
  }

  async saveToLocal(media: DiaryMedia, time: Millis): Promise<DiaryMedia> {
    const name = media.extraInfo?.name || this.#datedName(time, extname(slashed(media.path)))
    const path = await this.#copy(media.path, name)
    if (path === media.path) return media
    return { ...media, path, thumbnailPath: await this.#copyThumbnail(media, time), thumbnailData: null }
  }

  /** The still picture of a video, or the motion of a live photo. */
  async #copyThumbnail({ mediaType, thumbnailPath }: DiaryMedia, time: Millis): Promise<string | null> {
    if (!thumbnailPath || (mediaType !== 'video' && mediaType !== 'livePhoto')) return thumbnailPath
    try {
      return await this.#copy(thumbnailPath, this.#datedName(time, basename(slashed(thumbnailPath))))
    } catch (error) {
      // A video can be seen without its still picture, a live photo not without its motion.
      if (mediaType === 'video' && (error as NodeJS.ErrnoException).code === 'ENOENT') return thumbnailPath
      throw error
    }
  }

  /** Answers the name that the copy has, or the path itself where there is nothing to copy. */
  async #copy(path: string, name: string): Promise<string> {
    if (isLinkOrSavedMedia(path)) return path
    try {
      const source = await this.#allowed.resolve(this.#appHelper.formatImagePath(path))
      return basename(await copyInto(this.#appHelper.imageFolder, name, source))
    } catch (error) {
      // Rows of other devices name files that were never picked here. They stay as they are and show as missing.
      if (error instanceof PathRefused) return path
      throw error
    }
  }

  /** 2024_5_6_Pixel7_1714000000003.jpg */
  #datedName(time: Millis, suffix: string): string {
    const day = wallClock(time)
    const date = [day.getUTCFullYear(), day.getUTCMonth() + 1, day.getUTCDate()]
    return [...date, this.#diaryHelper.getTempImageName(suffix)].join('_')
  }
}

function isLinkOrSavedMedia(path: string): boolean {
  return path.startsWith('http') || /^image|^[^/]*$/.test(slashed(path))
}

const slashed = (path: string) => path.replaceAll('\\', '/')
