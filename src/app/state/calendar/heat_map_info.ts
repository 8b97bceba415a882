import { core } from '#app/bridge/core.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { secondaryConfigStateProvider } from '#app/state/preferences/calendar_and_editor_preferences.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import type { DataChange } from '#common/tables/data_change.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { todayProvider } from './today.ts'

/** Entries per request. The core can send pictures between the requests, so none of them has to wait for long. */
const entriesPerRequest = 500

type HeatMap = ReadonlyMap<CalendarDay, DiaryCount>

/** The tag whose entries the calendar counts. Empty if it counts all entries. */
export const calendarTagProvider = provider<string>('calendarTagProvider', (ref) => {
  const { id } = ref.watch(homePageStateProvider).homeDiaryType
  return ref.watch(secondaryConfigStateProvider).tagCalendar ? id : ''
})

/** What the calendar shows for each day with entries. It is updated after every change in the database. */
class HeatMapInfo extends Notifier<HeatMap> {
  /** Number of the latest full count. Results of earlier requests are ignored. */
  #latestCount = 0
  #counting: Promise<void> = Promise.resolve()

  build(): HeatMap {
    this.ref.listen(calendarTagProvider, () => void this.refresh())
    // Counts all days again at midnight, because time capsules open then.
    this.ref.listen(todayProvider, () => void this.refresh())
    refreshOnChange(this.ref, [diaryPiece, diaryMediaTable, diaryPieceTagRel], (change) =>
      this.#updateDays(change),
    )
    return new Map()
  }

  /** Counts the entries of all days again. */
  refresh(): Promise<void> {
    this.#counting = this.#countAll().catch((error) => BugHelper.report(error))
    return this.#counting
  }

  async #countAll(): Promise<void> {
    const countId = ++this.#latestCount
    const tagId = this.ref.read(calendarTagProvider)
    const days = new Map<CalendarDay, DiaryCount>()
    let before: CalendarDay | null | undefined = null
    while (before !== undefined) {
      const last = { before, atLeast: entriesPerRequest }
      const part: readonly DiaryCount[] = await core.diaryPieceDao.getCalendarInfo({ tagId, last })
      if (countId !== this.#latestCount) return
      for (const day of part) days.set(day.date, day)
      before = part[0]?.date
      // Show the first result at once. It contains the latest days, and the user sees these first.
      if (this.state.size === 0) this.state = new Map(days)
    }
    this.state = days
  }

  /**
   * Shows the new picture of a day before the database has been read again. If the calendar shows only one tag, the database
   * must decide which picture it is.
   */
  async replaceDayImage(day: CalendarDay, image: string): Promise<void> {
    if (this.ref.read(calendarTagProvider) !== '') return
    const known = this.state.get(day)
    if (known) this.state = new Map(this.state).set(day, { ...known, image })
    else await this.refresh()
  }

  async #updateDays({ diaries, leftDays }: DataChange): Promise<void> {
    if (!diaries) return this.refresh()
    await this.#counting
    const countId = this.#latestCount
    const tagId = this.ref.read(calendarTagProvider)
    const days = await core.diaryPieceDao.getCalendarInfo({ tagId, changed: { diaries, leftDays } })
    if (countId !== this.#latestCount) return
    const next = new Map(this.state)
    for (const day of days) {
      if (day.count > 0) next.set(day.date, day)
      else next.delete(day.date)
    }
    this.state = next
  }
}

export const heatMapInfoProvider = notifierProvider('heatMapInfoProvider', () => new HeatMapInfo())
