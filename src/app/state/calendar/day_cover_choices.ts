import { core } from '#app/bridge/core.ts'
import { family } from '#app/providers/provider.ts'
import { coreQuery } from '#app/state/core_query.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/** The photos from which the user can choose calendar pictures for a month, by day. `month` is its first day. */
export const calendarImageMonthMediasProvider = family((month: CalendarDay) =>
  coreQuery(`calendarImageMonthMediasProvider ${month}`, [diaryMediaTable, diaryPiece], () =>
    core.diaryMediaDao.getCoversOfMonth(month),
  ),
)
