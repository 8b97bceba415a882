import { core } from '#app/bridge/core.ts'
import { family } from '#app/providers/provider.ts'
import { coreAnswer } from '#app/state/core_answer.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { diaryTag } from '#common/tables/diary_tag.ts'
import type { DayMs } from '#common/time/day_ms.ts'

const counted = [diaryPiece, diaryComment, diaryPieceTagRel, diaryTag]

/** The days from the first to the last in numbers. */
export const periodStatisticsProvider = family((first: DayMs, last: DayMs) =>
  coreAnswer(`periodStatisticsProvider ${first} ${last}`, counted, () =>
    core.diaryPieceDao.getPeriodStatistics(first, last),
  ),
)

/** The whole diary in numbers. */
export const totalStatisticalProvider = coreAnswer('totalStatisticalProvider', counted, () =>
  core.diaryPieceDao.queryStatisticalBasic(),
)
