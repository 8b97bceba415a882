import { boolean } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** Settings of the album's two layouts. */
export const AlbumConfigEntity = record('AlbumConfigEntity', {
  /** In the list layout: whether date and text are shown below each image. */
  showDateAndEvent: boolean().default(true),
  /** In the grid layout: whether images are grouped by day, or else by month. */
  showAsDay: boolean().default(true),
})

export type AlbumConfigEntity = ReturnType<typeof AlbumConfigEntity.of>
