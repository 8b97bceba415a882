/*
 * Describes a chosen file as a media record, and can later swap its picture for a JPEG copy. Both
 * steps resolve the path through `allowed` before reading the file. `describe` reads the picture's
 * details for images only, and gives other types neutral values. `prepareImageForDiarySave`
 * converts first and compresses second, each into a new file, and returns the same record if
 * neither produced one.
 */
import { stat } from 'node:fs/promises'
import { basename, extname, join, parse } from 'node:path'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import { ImageUtils } from '#common/pictures/image_utils.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { DiaryConfig } from '#common/records/preferences/diary_config.ts'
import { now } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AllowedPaths } from '#core/files/allowed_paths.ts'
import { FileTools } from '#core/files/file_tools.ts'
import type { NewFileNames } from '#core/files/new_file_names.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import { compressPicture } from '#core/pictures/compress_picture.ts'
import type { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'
import { pictureSize } from '#core/pictures/picture_size.ts'
import type { Places } from '#core/places/places.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import { SarnicLivePhoto } from './live_photo/sarnic_live_photo.ts'

interface Parts {
  readonly allowed: AllowedPaths
  readonly newFileNames: NewFileNames
  readonly heic: HeicJpgDisplayCache
  readonly paths: PathHelper
  readonly places: Places
  readonly settings: KeyValueStore
}

/** Makes media of the files that a person has chosen, ready to be shown at once and saved later. */
export class PickedMedias {
  readonly #parts: Parts

  constructor(parts: Parts) {
    this.#parts = parts
  }

  async describe(file: ChosenFile): Promise<DiaryMedia> {
    const path = await this.#parts.allowed.resolve(file.path)
    const mediaType = pathToMediaType(path)
    const isImage = mediaType === 'image'
    // Stays undefined for anything but an image, and for an image without time information. Both
    // uses below therefore need their own fallback.
    const taken = isImage ? (await FileTools.getFileTimeInfo(path))?.createTime : undefined
    // The three reads don't depend on each other, so they run together. If one rejects, the whole
    // description fails.
    const [size, extra, isPotentialLivePhoto] = isImage
      ? await Promise.all([pictureSize(path), this.#placeOf(path), SarnicLivePhoto.isLivePhotoFile(path)])
      : [{ width: 0, height: 0 }, '', false]
    // This generated name goes into `extraInfo`, while the record's own `name` stays the chosen
    // file's. Without a time from the file, the name uses the present, but `fileCreateTime` uses
    // the last modification.
    const name = this.#parts.newFileNames.generateMediaFileName(taken ?? now(), extname(path))
    return DiaryMedia.of({
      name: file.name,
      path,
      mediaType,
      size: file.size,
      duration: file.duration ?? 0,
      thumbnailPath: file.thumbnailPath ?? null,
      extra,
      fileCreateTime: taken ?? (file.lastModified as Millis),
      extraInfo: DiaryMediaExtra.of({ name, ...size, isPotentialLivePhoto }),
    })
  }

  /** Where a photo was taken, if the person wants to know it and somebody would recognise it. */
  async #placeOf(path: string): Promise<string> {
    // Missing settings count as off, and the photo's position isn't even read then.
    if (!this.#parts.settings.record('diary_preference')?.autoReadImageLocation) return ''
    const position = await FileTools.getPhotoPosition(path)
    // A failed lookup only costs the place, not the description of the photo.
    const place = position && (await this.#parts.places.resolve('picker', position).catch(() => null))
    return place ? DiaryLocationExtra.toDbJson(place) : ''
  }

  /** Photos that the person wants as JPEG, or small. Whatever can't be changed stays as it was chosen. */
  async prepareImageForDiarySave(media: DiaryMedia): Promise<DiaryMedia> {
    const { mediaType, path } = media
    const isLocal = !ImageUtils.isNetworkImage(path) && !ImageUtils.isAssetImage(path)
    if (mediaType !== 'image' || !isLocal || ImageUtils.isGifPath(path)) return media
    const source = await this.#parts.allowed.resolve(path)
    // If nothing is stored yet, the defaults of `DiaryConfig` decide.
    const { convertHeicToJpgOnImport, compressImage } =
      this.#parts.settings.record('diary_preference') ?? DiaryConfig.of({})

    let prepared = source
    if (ImageUtils.isHeicOrHeif(source) && convertHeicToJpgOnImport) {
      prepared = await this.#parts.heic.convertToJpg(source, await this.#freshJpeg(source))
      // An empty or unchanged path means that there is no JPEG. Returning here also skips the
      // compression.
      if (prepared === '' || prepared === source) return media
    }
    if (compressImage) {
      const target = await this.#freshJpeg(source)
      // If compression fails, `prepared` keeps its value, so a converted JPEG is still used.
      if (await compressPicture(prepared, target, 'jpeg').catch(() => false)) prepared = target
    }
    // Compares with the resolved path, because `media.path` may be written differently although
    // the file is the same.
    return prepared === source ? media : withPreparedImagePath(media, prepared)
  }

  async #freshJpeg(source: string): Promise<string> {
    // The name depends on the source alone, so only the folder can keep a converted picture apart
    // from its compressed version.
    return join(await this.#parts.paths.freshPickedDir(), `${parse(source).name}.jpg`)
  }
}

async function withPreparedImagePath(media: DiaryMedia, path: string): Promise<DiaryMedia> {
  const { size } = await stat(path)
  const { extraInfo } = media
  // Keeps the generated name but takes the new file's extension: b.heic becomes b.jpg when `path`
  // ends in .jpg.
  const name = extraInfo?.name ? parse(extraInfo.name).name + extname(path) : ''
  return {
    ...media,
    path,
    name: basename(path),
    size,
    orientation: 0,
    extraInfo: extraInfo && { ...extraInfo, name },
  }
}
