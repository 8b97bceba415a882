import { core } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { firstDiaryDayProvider } from '#app/state/calendar/first_diary_day.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import type { ExportedEntries, ExportFileType } from '#common/records/export/export_config.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { diaryTag } from '#common/tables/diary_tag.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** What the person has chosen on an export page. */
export interface ExportConfig {
  /** The day of the earliest entry, from which on days can be chosen. */
  readonly firstDairyDate: DayMs
  readonly startDate: DayMs
  readonly endDate: DayMs
  readonly exportFileType: ExportFileType
  /** The newest archive; empty before there is one. */
  readonly exportPath: string
  readonly orderDesc: boolean
  readonly filterTags: readonly Tag[]
  /** How many entries all this selects. */
  readonly count: number
}

/** Both export pages choose here what goes out. */
class ExportState extends Notifier<ExportConfig> {
  #latest = 0

  build(): ExportConfig {
    refreshOnChange(this.ref, [diaryPiece, diaryPieceTagRel, diaryTag], () => this.refreshDiaries())
    return this.#first()
  }

  /** An export page opens: what was chosen on another one is gone, although that may still be leaving. */
  begin(choice: Partial<ExportConfig> = {}): void {
    this.#change({ ...this.#first(), ...choice })
  }

  setFilterTag = (filterTags: readonly Tag[]) => this.#change({ filterTags })
  changeStartDate = (startDate: DayMs) => this.#change({ startDate })
  changeEndDate = (endDate: DayMs) => this.#change({ endDate })
  changeRange = (startDate: DayMs, endDate: DayMs) => this.#change({ startDate, endDate })

  changeOrderDesc(orderDesc: boolean): void {
    this.state = { ...this.state, orderDesc }
  }

  changeExportFileType(exportFileType: ExportFileType): void {
    this.state = { ...this.state, exportFileType }
  }

  exported(exportPath: string): void {
    this.state = { ...this.state, exportPath }
  }

  /** Only the answer to the newest question counts, whichever comes last. */
  async refreshDiaries(): Promise<void> {
    const question = ++this.#latest
    const count = await core.export.count(selected(this.state))
    if (question === this.#latest) this.state = { ...this.state, count }
  }

  #first(): ExportConfig {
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

/** As the core is asked for them. */
export function selected({ startDate, endDate, orderDesc, filterTags }: ExportConfig): ExportedEntries {
  return { startDate, endDate, orderDesc, filterTagIds: filterTags.map(({ id }) => id) }
}
