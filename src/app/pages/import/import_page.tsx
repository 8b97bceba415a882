import { useState } from 'react'
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { jobLogProvider } from '#app/state/log/job_log.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import type { ImportSource } from '#common/jobs/import_job.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { useImport } from './use_import.ts'

/** Page that imports entries from other apps and from text files. */
export function ImportPage() {
  const [openedAt] = useState(now)
  const runImport = useImport(openedAt)
  const { newest } = useWatch(jobLogProvider('import'))
  const row = (source: ImportSource, title: string, subtitle?: string) => (
    <AppListTile title={title} subtitle={subtitle} onTap={() => runImport(source)} />
  )
  const bar = (
    <VomoAppBar title={S.importFolder} actions={<PageHelpButton name="importHelp" label={S.importGuide} />} />
  )
  return (
    <PageScaffold appBar={bar}>
      <AppSection header={S.importMustReadTip}>
        {row('dayOne', S.importFromDayOneZip)}
        {row('oneDiary', S.importFromOneDiary, S.importFromOneDiaryDesc)}
        {row('nian', S.importFromNian, S.importFromNianDesc)}
        {row('lvrenDiary', S.importFromLvrenDiary, S.importFromLvrenDiaryDesc)}
        {row('cardDiary', S.importFromCardDiary, S.importFromCardDiaryDesc)}
        {row('kehua', S.importFromKehua, S.importFromKehuaDesc)}
        {row('xinGuang', S.importFromXinGuang, S.importFromXinGuangDesc)}
      </AppSection>
      <AppSection header={S.importMarkdownTxtSection}>
        {row('markdownFile', S.importSingleMarkdownTxt)}
        {row('markdownArchive', S.importMarkdownZip, S.importMarkdownZipDesc)}
      </AppSection>
      <AppSection>
        <AppListTile
          title={S.syncLogTitle}
          subtitle={newest.trim()}
          onTap={() => NavigationHelper.goJobLog('import')}
        />
      </AppSection>
      <AppSafeBottomSpace height={32} />
    </PageScaffold>
  )
}
