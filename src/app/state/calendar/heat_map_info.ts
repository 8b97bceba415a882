import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { homePageStateProvider } from '#app/state/home/home_page_state.ts'
import { secondaryConfigStateProvider } from '#app/state/preferences/secondary_config_state.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import type { DiaryCount } from '#common/records/entries/diary_count.ts'
import type { DataChange } from '#common/tables/data_change.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { todayProvider } from './today.ts'

/** While the core counts so many, no picture on the screen has to wait for long. */
const entriesAtOnce = 500

type HeatMap = ReadonlyMap<DayMs, DiaryCount>

/** The tag whose entries alone the calendar counts; empty for all entries. */
export const calendarTagProvider = provider<string>('calendarTagProvider', (ref) => {
  const { id } = ref.watch(homePageStateProvider).homeDiaryType
  return ref.watch(secondaryConfigStateProvider).tagCalendar ? id : ''
})

/** What the calendar shows of each day that has entries. It follows every change in the database. */
class HeatMapInfo extends Notifier<HeatMap> {
  /** An answer to an earlier question says nothing any more. */
  #question = 0
  #counting: Promise<void> = Promise.resolve()

  build(): HeatMap {
    this.ref.listen(calendarTagProvider, () => void this.refresh())
    // Time capsules open at midnight.
    this.ref.listen(todayProvider, () => void this.refresh())
    refreshOnChange(this.ref, [diaryPiece, diaryMediaTable, diaryPieceTagRel], (change) =>
      this.#follow(change),
    )
    return new Map()
  }

  /** Counts all days anew. */
  refresh(): Promise<void> {
    this.#counting = this.#countAll().catch((error) => BugHelper.report(error))
    return this.#counting
  }

  async #countAll(): Promise<void> {
    const question = ++this.#question
    const tagId = this.ref.read(calendarTagProvider)
    const days = new Map<DayMs, DiaryCount>()
    let before: DayMs | null | undefined = null
    while (before !== undefined) {
      const last = { before, atLeast: entriesAtOnce }
      const part: readonly DiaryCount[] = await core.diaryPieceDao.getCalendarInfo({ tagId, last })
      if (question !== this.#question) return
      for (const day of part) days.set(day.date, day)
      before = part[0]?.date
      // A day that is asked for right after the start is one of the last.
      if (this.state.size === 0) this.state = new Map(days)
    }
    this.state = days
  }

  /** Shows the day's new picture before the database has counted. Of a tag's days it alone knows the pictures. */
  async replaceDayImage(day: DayMs, image: string): Promise<void> {
    if (this.ref.read(calendarTagProvider) !== '') return
    const known = this.state.get(day)
    if (known) this.state = new Map(this.state).set(day, { ...known, image })
    else await this.refresh()
  }

  async #follow({ diaries, leftDays }: DataChange): Promise<void> {
    if (!diaries) return this.refresh()
    await this.#counting
    const question = this.#question
    const tagId = this.ref.read(calendarTagProvider)
    const days = await core.diaryPieceDao.getCalendarInfo({ tagId, changed: { diaries, leftDays } })
    if (question !== this.#question) return
    const next = new Map(this.state)
    for (const day of days) {
      if (day.count > 0) next.set(day.date, day)
      else next.delete(day.date)
    }
    this.state = next
  }
}

export const heatMapInfoProvider = notifierProvider('heatMapInfoProvider', () => new HeatMapInfo())
