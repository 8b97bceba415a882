import type { MapApp } from '#common/places/map_links.ts'
import type { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'

/** A point in WGS-84, as phones and cameras give it. */
export interface Position {
  readonly latitude: number
  readonly longitude: number
  /** Accuracy of the position in metres. */
  readonly accuracyM?: number | null
}

export interface AddressLookupApi {
  /**
   * Returns the address of a position: the street if a geocoding service is set, otherwise the nearest town. Returns null if
   * there is no town nearby. `source` is stored with the result and says where the position comes from: "auto" is the device
   * itself.
   */
  resolve(source: string, position: Position): Promise<DiaryLocationExtra | null>
  /** Returns the map apps of this device. */
  mapApps(): readonly MapApp[]
}
