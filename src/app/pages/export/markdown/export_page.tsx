/*
 * Collects the options for a Markdown export and starts it. Order, dates, file split and tags live
 * in the shared export state, which each chooser changes through the notifier and which redraws
 * the page. The flavour is the exception: it is local state and joins the other options when the
 * export starts. From there `useExport` takes over, shows the progress and offers the archive.
 */
import { useEffect, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { ExportEntryCount, ExportPageLayout, LatestExport } from '#app/pages/export/export_page_layout.tsx'
import { ExportTagFilter } from '#app/pages/export/export_tag_filter.tsx'
import { useExport } from '#app/pages/export/use_export.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { exportStateProvider, toExportedEntries } from '#app/state/export/export_state.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import { showChoiceSheet } from '#app/widgets/sheets/choice_sheet.tsx'
import type { MarkdownFlavour } from '#common/markdown/media_line.ts'
import { type ExportFileType, exportFileTypes } from '#common/records/export/export_options.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/**
 * Shared by the format sheet, the format row and the export button, so that all three show the
 * same name.
 */
const formats = { plain: 'Markdown', obsidian: 'Markdown (Obsidian)' } as const

/** Page that exports entries as Markdown. */
export function ExportPage() {
  // The page watches the whole state, because the export request is built from it.
  const config = useWatch(exportStateProvider)
  const exportState = useNotifier(exportStateProvider)
  // Forgotten when the page closes, so it is `plain` again at the next opening.
  const [flavour, setFlavour] = useState<MarkdownFlavour>('plain')
  const runExport = useExport('markdown')
  // No arguments are given here, unlike on the HTML page, so the starting order and range come
  // from the export state itself.
  useEffect(() => exportState.begin(), [exportState])

  const { startDate, endDate, orderDesc, exportFileType } = config
  // The job is passed as a function, because `useExport` has to start it itself before it can
  // follow the progress. File type and flavour come after the spread, so they win over fields of
  // the same name.
  const doExport = () =>
    runExport(() => core.export.startMarkdown({ ...toExportedEntries(config), exportFileType, flavour }))
  // Serves both ends of the range; `change` decides which one is set. The notifier's methods are
  // passed without their object, so they must work without `this`. Days can be picked from the
  // first entry's date up to the current date.
  const chooseDay = async (initialDate: CalendarDay, change: (day: CalendarDay) => void) => {
    const day = await NavigationHelper.showAppDatePicker({
      initialDate,
      lowerDate: config.firstDairyDate,
      upperDate: TimeHelper.getUtcDate(),
    })
    // Null means that no day was picked, so the range stays.
    if (day !== null) change(day)
  }
  const chooseFlavour = async () => {
    const next = await showChoiceSheet({
      title: S.selectExportFormat,
      choices: [
        { value: 'plain', title: formats.plain, subtitle: S.genericFormat },
        { value: 'obsidian', title: formats.obsidian, subtitle: S.obsidianOptimizedFormat },
      ],
      current: flavour,
      pageName: '/ExportFormat',
    })
    // Both flavours are non-empty strings, so a falsy result can only mean that nothing was
    // chosen.
    if (next) setFlavour(next)
  }
  const chooseFiles = async () => {
    // The choices are built from `exportFileTypes`, so a type added there also appears in this
    // sheet, in the same order.
    const next = await showChoiceSheet({
      title: S.exportFileType,
      choices: exportFileTypes.map((value) => ({ value, title: titleOf(value) })),
      current: exportFileType,
      pageName: '/ExportTypeSelectorPage',
    })
    if (next) exportState.changeExportFileType(next)
  }
  return (
    <ExportPageLayout
      title={S.export}
      button={S.exportWithFormat(formats[flavour])}
      onExport={() => void doExport()}
    >
      <SingleChoiceSection
        header={S.diaryOrder}
        choices={[
          { value: false, title: S.orderByAddTime },
          { value: true, title: S.orderByAddTimeDesc },
        ]}
        chosen={orderDesc}
        onChosen={(isDesc) => exportState.changeOrderDesc(isDesc)}
      />
      <AppSection header={S.timeRange}>
        <AppListTile
          title={S.startDate}
          valueText={TimeHelper.formatShortDate(startDate)}
          onTap={() => void chooseDay(startDate, exportState.changeStartDate)}
        />
        <AppListTile
          title={S.endDate}
          valueText={TimeHelper.formatShortDate(endDate)}
          onTap={() => void chooseDay(endDate, exportState.changeEndDate)}
        />
      </AppSection>
      <AppSection header={S.exportOptions}>
        <AppListTile title={S.exportFormat} valueText={formats[flavour]} onTap={() => void chooseFlavour()} />
        <AppListTile
          title={S.fileSplit}
          valueText={titleOf(exportFileType)}
          onTap={() => void chooseFiles()}
        />
        <ExportTagFilter />
      </AppSection>
      <ExportEntryCount hint={S.exportDifferentFromBackupTip} />
      {config.exportPath !== '' && <LatestExport caption={S.exportStoredInSandboxTip} />}
    </ExportPageLayout>
  )
}

/**
 * The record type demands a title for each `ExportFileType`, so a new type without one fails to
 * compile.
 */
function titleOf(type: ExportFileType): string {
  // Built inside the function, so the texts are read from `S` at each call and not once when the
  // module loads.
  const titles: Readonly<Record<ExportFileType, string>> = {
    all: S.oneFile,
    oneYearOneFile: S.oneYearOneFile,
    oneMonthOneFile: S.oneMonthOneFile,
    oneDayOneFile: S.oneDayOneFile,
  }
  return titles[type]
}
