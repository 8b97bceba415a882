/*
 * Asks the core for what a shared calendar picture needs: the counts of its days and the moods of
 * its entries. Both queries are named by the JSON text of the request, so requests with equal
 * fields in the same order get the same name. The query for the days also lists the media table,
 * which the one for the moods leaves out.
 */
import { core } from '#app/bridge/core.ts'
import { family } from '#app/providers/provider.ts'
import { coreQuery } from '#app/state/core_query.ts'
import type { CalendarToShareQuery } from '#common/records/entries/calendar_to_share_query.ts'
import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/**
 * Keyed by the `date` of the day itself. A day that the core doesn't return has no key, so `get`
 * gives undefined for it, not a zero count.
 */
export type SharedCalendarDays = ReadonlyMap<CalendarDay, DiaryCount>

/** What a shared picture of a month or a year shows for each day with entries. */
export const sharedCalendarDaysProvider = family((wanted: CalendarToShareQuery) =>
  coreQuery<SharedCalendarDays>(
    `sharedCalendarDaysProvider ${JSON.stringify(wanted)}`,
    [diaryPiece, diaryMediaTable, diaryPieceTagRel],
    async () => new Map((await core.diaryPieceDao.getSharedDays(wanted)).map((day) => [day.date, day])),
  ),
)

/** The moods of the entries on these days. */
export const sharedCalendarMoodsProvider = family((wanted: CalendarToShareQuery) =>
  coreQuery(`sharedCalendarMoodsProvider ${JSON.stringify(wanted)}`, [diaryPiece, diaryPieceTagRel], () =>
    core.diaryPieceDao.getSharedMoods(wanted),
  ),
)
