import { core } from '#app/bridge/core.ts'
import { family } from '#app/providers/provider.ts'
import { coreQuery } from '#app/state/core_query.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/** The moods of all entries from `first` to `last`, in order. */
export const moodsInPeriodProvider = family((first: CalendarDay, last: CalendarDay) =>
  coreQuery(`moodsInPeriodProvider ${first} ${last}`, [diaryPiece], () =>
    core.diaryPieceDao.getMoods(first, last),
  ),
)
