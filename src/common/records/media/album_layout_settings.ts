import { boolean } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** Settings for the album's two layouts, list and grid. */
export const AlbumConfigEntity = record('AlbumConfigEntity', {
  /** Whether the album's list layout shows date and text below each image. */
  showDateAndEvent: boolean().default(true),
  /** Whether the album's grid layout groups images by day. Otherwise it groups them by month. */
  showAsDay: boolean().default(true),
})

export type AlbumConfigEntity = ReturnType<typeof AlbumConfigEntity.of>
