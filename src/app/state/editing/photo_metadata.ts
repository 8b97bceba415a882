import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import type { Instant } from '#common/time/instant.ts'
import { diaryEditInfoProvider } from './diary_edit_info.ts'
import { editMediasProvider } from './edit_medias.ts'

/** Metadata of a photo that was just added. It has a time or a place, or both. */
export interface PhotoMetadata {
  readonly key: string
  readonly time: Instant | null
  readonly place: DiaryLocationExtra | null
}

/** The place of a photo is lost when it is saved, so this class remembers it while the entry is open. */
class EditPhotoMetadata extends Notifier<readonly PhotoMetadata[]> {
  readonly #places = new Map<string, DiaryLocationExtra>()

  build(): readonly PhotoMetadata[] {
    const medias = this.ref.watch(editMediasProvider)
    const newKeys = this.ref.notifier(diaryEditInfoProvider).newMediaKeys
    return medias.flatMap((media) => {
      const key = mediaKeyOf(media)
      if (!newKeys.has(key)) return []
      const found = placeIn(media)
      if (found) this.#places.set(key, found)
      const place = this.#places.get(key) ?? null
      const time = media.fileCreateTime || null
      return time || place ? [{ key, time, place }] : []
    })
  }
}

function placeIn({ extra }: DiaryMedia): DiaryLocationExtra | undefined {
  const place = DiaryLocationExtra.fromDbJson(extra)
  const name = DiaryLocationExtra.readableName(place)
  return name !== '' && place.latitude !== null && place.longitude !== null ? { ...place, name } : undefined
}

export const editPhotoMetadataProvider = notifierProvider(
  'editPhotoMetadataProvider',
  () => new EditPhotoMetadata(),
  {
    autoDispose: true,
  },
)

/** Returns the places of these photos without duplicates, those of the newest photos first. */
export function placesOfPhotos(photos: readonly PhotoMetadata[]): readonly DiaryLocationExtra[] {
  const newest = photos.toSorted((a, b) => (b.time ?? 0) - (a.time ?? 0))
  const places = new Map<string, DiaryLocationExtra>()
  for (const { place } of newest) if (place && !places.has(place.name)) places.set(place.name, place)
  return [...places.values()]
}
