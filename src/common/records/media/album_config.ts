import { boolean } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** How the album's two layouts look. */
export const AlbumConfigEntity = record('AlbumConfigEntity', {
  /** In the flow, under each picture. */
  showDateAndEvent: boolean().default(true),
  /** In the grid, which else has months. */
  showAsDay: boolean().default(true),
})

export type AlbumConfigEntity = ReturnType<typeof AlbumConfigEntity.of>
