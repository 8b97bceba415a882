/*
 * Exports the entries of a span of whole months in one year as HTML. The months on screen are
 * local state, while the export state holds the dates made from them, which `toExportedEntries`
 * later reads. The two are set together: once when the page opens, through `begin`, and after that
 * through `change`. The button hands a start function to `useExport`, which starts the job, shows
 * its progress and offers the archive.
 */
import { useEffect, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { exportStateProvider, toExportedEntries } from '#app/state/export/export_state.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppRangePicker } from '#app/widgets/wheel/pick_one_number/app_range_picker.tsx'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { ExportEntryCount, ExportPageLayout, LatestExport } from './export_page_layout.tsx'
import { ExportTagFilter } from './export_tag_filter.tsx'
import { useExport } from './use_export.ts'

/**
 * Months count from 1 and both ends belong to the span. The choosers keep `first` at or below
 * `last`.
 */
interface Months {
  readonly year: number
  readonly first: number
  readonly last: number
}

const thisYear = () => CalendarDay.year(TimeHelper.getUtcDate())
/**
 * Day 0 of the month after `last` means the last day of `last`, so leap years and month lengths
 * need no table. February 2024 gives (2024, 3, 0), which is 29 February, and December gives month
 * 13, day 0, which is 31 December. This relies on `CalendarDay.of` rolling such values over.
 */
const rangeOf = ({ year, first, last }: Months) =>
  [CalendarDay.of(year, first, 1), CalendarDay.of(year, last + 1, 0)] as const

/** Page that exports some months of a year as HTML, which any browser can show and print. */
export function ExportHtmlPage() {
  const config = useWatch(exportStateProvider)
  const exportState = useNotifier(exportStateProvider)
  const [months, setMonths] = useState<Months>(() => ({ year: thisYear(), first: 1, last: 12 }))
  const runExport = useExport('html')
  // Returns nothing, so `useEffect` can take it directly without treating a result as a cleanup
  // function.
  const begin = () => {
    const [startDate, endDate] = rangeOf(months)
    // The oldest entries come first in the export, as in a book.
    exportState.begin({ orderDesc: false, startDate, endDate })
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once, when the page opens
  useEffect(begin, [])

  // The range comes from `next`, because `months` keeps its old value until the next render.
  const change = (next: Months) => {
    setMonths(next)
    exportState.changeRange(...rangeOf(next))
  }
  const chooseYear = async () => {
    // An entry dated in a later year must not push the lower end past the upper one, which would
    // leave the wheel without values.
    const firstYear = Math.min(CalendarDay.year(config.firstDairyDate), thisYear())
    const year = await choose(S.selectYear, S.year, [firstYear, thisYear()], months.year)
    // Another year starts again with January to December. Picking the same year keeps the chosen
    // months.
    if (year !== null && year !== months.year) change({ year, first: 1, last: 12 })
  }
  const chooseFirst = async () => {
    const first = await choose(S.selectStartMonth, S.month, [1, 12], months.first)
    // A start after the end pulls the end along: with months 3 to 5, picking 8 gives 8 to 8.
    if (first) change({ ...months, first, last: Math.max(first, months.last) })
  }
  const chooseLast = async () => {
    const last = await choose(S.selectEndMonth, S.month, [1, 12], months.last)
    // The mirror case: with months 3 to 5, picking 2 gives 2 to 2.
    if (last) change({ ...months, last, first: Math.min(last, months.first) })
  }
  return (
    <ExportPageLayout
      title={S.exportPdfHtmlTitle}
      actions={<PageHelpButton name="exportHtmlHelp" />}
      button={S.exportPdfHtmlTitle}
      onExport={() => void runExport(() => core.export.startHtml(toExportedEntries(config)))}
    >
      <AppSection header={S.timeRange}>
        <AppListTile title={S.year} valueText={`${months.year} ${S.year}`} onTap={() => void chooseYear()} />
        <AppListTile
          title={S.startMonth}
          valueText={`${months.first} ${S.month}`}
          onTap={() => void chooseFirst()}
        />
        <AppListTile
          title={S.endMonth}
          valueText={`${months.last} ${S.month}`}
          onTap={() => void chooseLast()}
        />
      </AppSection>
      <AppSection header={S.exportOptions}>
        <ExportTagFilter />
      </AppSection>
      <ExportEntryCount />
      <LatestExport caption={S.exportPdfHtmlGuide.trimEnd()} />
    </ExportPageLayout>
  )
}

/**
 * Resolves to null if no number was picked, and the callers then leave the months alone.
 */
function choose(
  title: string,
  unit: string,
  [first, last]: readonly [number, number],
  value: number,
): Promise<number | null> {
  // Both ends are included, hence the + 1: [2021, 2024] gives the four values 2021 to 2024.
  const values = Array.from({ length: last - first + 1 }, (_, index) => first + index)
  return NavigationHelper.showBottomDialog<number>(
    <AppRangePicker
      label={unit}
      title={title}
      textOf={(number) => `${number} ${unit}`}
      values={values}
      value={value}
    />,
    { surfaceColor: true },
  )
}
