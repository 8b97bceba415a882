import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import { diaryTemplate } from '#common/tables/template_table.ts'
import { diaryTheme } from '#common/tables/theme_table.ts'

/** Tables in which the row with the later `update_time` wins a merge. */
export const lastWriteWinsTables = [
  diaryPiece,
  diaryTag,
  diaryTemplate,
  diaryTheme,
  diaryComment,
  diaryMediaTable,
]
