import { diaryComment } from './diary_comment.ts'
import { diaryMediaTable } from './diary_media_table.ts'
import { diaryPiece } from './diary_piece.ts'
import { diaryPieceTagRel } from './diary_piece_tag_rel.ts'
import { diaryTag } from './diary_tag.ts'
import { diaryTemplate } from './diary_template.ts'
import { diaryTheme } from './diary_theme.ts'

/** All tables, in the order in which a new database gets them. */
export const allSchemaEntities = [
  diaryPiece,
  diaryTag,
  diaryPieceTagRel,
  diaryTemplate,
  diaryTheme,
  diaryComment,
  diaryMediaTable,
] as const
