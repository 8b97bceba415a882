import { diaryComment } from './comment_table.ts'
import { diaryPiece } from './entry_table.ts'
import { diaryPieceTagRel } from './entry_tag_link_table.ts'
import { diaryMediaTable } from './media_table.ts'
import { diaryTag } from './tag_table.ts'
import { diaryTemplate } from './template_table.ts'
import { diaryTheme } from './theme_table.ts'

/** All tables of the database, in the order in which they are created in a new one. */
export const allSchemaEntities = [
  diaryPiece,
  diaryTag,
  diaryPieceTagRel,
  diaryTemplate,
  diaryTheme,
  diaryComment,
  diaryMediaTable,
] as const
