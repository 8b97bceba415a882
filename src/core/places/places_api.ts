import type { MapApp } from '#common/places/map_links.ts'
import type { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'

/** A point in WGS-84, as phones and cameras give it. */
export interface Position {
  readonly latitude: number
  readonly longitude: number
  /** In metres. */
  readonly accuracyM?: number | null
}

export interface PlacesApi {
  /**
   * Finds out what is there: the street where a geocoding service is set, else the nearest town. Null where nobody lives.
   * `source` says later who has found it: "auto" is the device's own position.
   */
  resolve(source: string, position: Position): Promise<DiaryLocationExtra | null>
  /** The map programs of this device. */
  mapApps(): readonly MapApp[]
}
