import { Logger } from '../../common/logging/logger.ts'
import type { DiaryMedia } from '../../common/records/diary_media.ts'
import { DiaryMediaTableDataExt } from '../../common/records/diary_media_mapper.ts'
import type { DiaryMediaTableData } from '../../common/tables/diary_media_table.ts'

const logger = new Logger('AppDb')

/** A kind of media that only a newer version knows costs its own row and no other. */
export function readableMedias(rows: readonly DiaryMediaTableData[]): DiaryMedia[] {
  return rows.flatMap((row) => {
    try {
      return DiaryMediaTableDataExt.toModel(row)
    } catch (error) {
      logger.severe('A media row is left out', error)
      return []
    }
  })
}
