import { core } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { firstDiaryDayProvider } from '#app/state/calendar/first_diary_day.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import type { ExportFileType, ExportSelection } from '#common/records/export/export_options.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** What the user has selected on an export page. */
interface ExportConfig {
  /** Day of the earliest entry. No earlier day can be selected. */
  readonly firstDairyDate: CalendarDay
  readonly startDate: CalendarDay
  readonly endDate: CalendarDay
  readonly exportFileType: ExportFileType
  /** Path of the newest archive. Empty if there is none. */
  readonly exportPath: string
  readonly orderDesc: boolean
  readonly filterTags: readonly Tag[]
  /** Number of entries that match the selected days and tags. */
  readonly count: number
}

/** The selection of both export pages. */
class ExportState extends Notifier<ExportConfig> {
  #latestRequest = 0

  build(): ExportConfig {
    refreshOnChange(this.ref, [diaryPiece, diaryPieceTagRel, diaryTag], () => this.refreshDiaries())
    return this.#defaults()
  }

  /** Called when an export page opens. Resets the selection of the other page, which may still be closing. */
  begin(choice: Partial<ExportConfig> = {}): void {
    this.#change({ ...this.#defaults(), ...choice })
  }

  setFilterTag = (filterTags: readonly Tag[]) => this.#change({ filterTags })
  changeStartDate = (startDate: CalendarDay) => this.#change({ startDate })
  changeEndDate = (endDate: CalendarDay) => this.#change({ endDate })
  changeRange = (startDate: CalendarDay, endDate: CalendarDay) => this.#change({ startDate, endDate })

  changeOrderDesc(orderDesc: boolean): void {
    this.state = { ...this.state, orderDesc }
  }

  changeExportFileType(exportFileType: ExportFileType): void {
    this.state = { ...this.state, exportFileType }
  }

  exported(exportPath: string): void {
    this.state = { ...this.state, exportPath }
  }

  /** Only the result of the latest request counts, even if an earlier one arrives after it. */
  async refreshDiaries(): Promise<void> {
    const request = ++this.#latestRequest
    const count = await core.export.count(toExportedEntries(this.state))
    if (request === this.#latestRequest) this.state = { ...this.state, count }
  }

  #defaults(): ExportConfig {
    const first = this.ref.read(firstDiaryDayProvider)
    return {
      firstDairyDate: first,
      startDate: first,
      endDate: TimeHelper.getUtcDate(),
      exportFileType: 'all',
      exportPath: '',
      orderDesc: true,
      filterTags: [],
      count: 0,
    }
  }

  #change(choice: Partial<ExportConfig>): void {
    this.state = { ...this.state, ...choice }
    void this.refreshDiaries()
  }
}

export const exportStateProvider = notifierProvider('exportStateProvider', () => new ExportState(), {
  autoDispose: true,
})

/** Converts the selection into the form that the core expects. */
export function toExportedEntries({
  startDate,
  endDate,
  orderDesc,
  filterTags,
}: ExportConfig): ExportSelection {
  return { startDate, endDate, orderDesc, filterTagIds: filterTags.map(({ id }) => id) }
}
