import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryTag } from '#common/tables/diary_tag.ts'
import { diaryTemplate } from '#common/tables/diary_template.ts'
import { diaryTheme } from '#common/tables/diary_theme.ts'

/** Tables in which the row with the later `update_time` wins a merge. */
export const lastWriteWinsTables = [
  diaryPiece,
  diaryTag,
  diaryTemplate,
  diaryTheme,
  diaryComment,
  diaryMediaTable,
]
