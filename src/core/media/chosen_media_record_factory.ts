import { extname } from 'node:path'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AllowedPaths } from '#core/files/allowed_paths.ts'
import type { NewFileNames } from '#core/files/new_file_names.ts'
import { getFileTimeInfo, getPhotoPosition } from '#core/files/photo_exif.ts'
import { pictureSize } from '#core/pictures/picture_size.ts'
import type { AddressFinder } from '#core/places/address_finder.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import { SarnicLivePhoto } from './live_photo/photo_with_embedded_video.ts'

interface Parts {
  readonly allowed: AllowedPaths
  readonly newFileNames: NewFileNames
  readonly places: AddressFinder
  readonly settings: KeyValueStore
}

/** Creates media records for the files that the user has chosen. The files can be shown at once and are stored later. */
export class ChosenMediaRecordFactory {
  readonly #parts: Parts

  constructor(parts: Parts) {
    this.#parts = parts
  }

  async describe(file: ChosenFile): Promise<DiaryMedia> {
    const path = await this.#parts.allowed.resolve(file.path)
    const mediaType = pathToMediaType(path)
    const isImage = mediaType === 'image'
    const taken = isImage ? (await getFileTimeInfo(path))?.createTime : undefined
    const [extra, isPotentialLivePhoto] = isImage
      ? await Promise.all([this.#placeOf(path), SarnicLivePhoto.isLivePhotoFile(path)])
      : ['', false]
    // The size of a video is read from its thumbnail, which has the same proportions.
    const picture = isImage
      ? path
      : file.thumbnailPath && (await this.#parts.allowed.resolve(file.thumbnailPath))
    const size = picture ? await pictureSize(picture) : {}
    const name = this.#parts.newFileNames.generateMediaFileName(taken ?? now(), extname(path))
    return DiaryMedia.of({
      name: file.name,
      path,
      mediaType,
      size: file.size,
      duration: file.duration ?? 0,
      thumbnailPath: file.thumbnailPath ?? null,
      extra,
      // For pictures and videos, the time of the last change is a useful date. For documents it says nothing about the day of
      // the entry.
      fileCreateTime: taken ?? ((isImage || mediaType === 'video' ? file.lastModified : 0) as Instant),
      extraInfo: DiaryMediaExtra.of({ name, ...size, isPotentialLivePhoto }),
    })
  }

  /**
   * Returns the place where a photo was taken. The text is empty if the user doesn't want places to be read from photos, or if
   * no place is found.
   */
  async #placeOf(path: string): Promise<string> {
    if (!this.#parts.settings.record('diary_preference')?.autoReadImageLocation) return ''
    const position = await getPhotoPosition(path)
    const place = position && (await this.#parts.places.resolve('picker', position).catch(() => null))
    return place ? DiaryLocationExtra.toDbJson(place) : ''
  }
}
