/*
 * Provides the core's statistics, for a period or for the whole diary, as queries that share one
 * list of tables.
 */
import { core } from '#app/bridge/core.ts'
import { family } from '#app/providers/provider.ts'
import { coreQuery } from '#app/state/core_query.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/**
 * Both queries pass this list, so a table added here counts for both.
 */
const counted = [diaryPiece, diaryComment, diaryPieceTagRel, diaryTag]

/**
 * Both days are part of the name, so two periods with the same first day remain separate queries.
 */
export const periodStatisticsProvider = family((first: CalendarDay, last: CalendarDay) =>
  coreQuery(`periodStatisticsProvider ${first} ${last}`, counted, () =>
    core.diaryPieceDao.getPeriodStatistics(first, last),
  ),
)

/** Statistics of the whole diary. */
export const totalStatisticalProvider = coreQuery('totalStatisticalProvider', counted, () =>
  core.diaryPieceDao.queryStatisticalBasic(),
)
