import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { jobLogProvider } from '#app/state/log/job_log.ts'
import { AppBarTextButton } from '#app/widgets/buttons/app_bar_text_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import type { LoggedJobKind } from '#common/logging/logged_job_kind.ts'
import { S } from '#common/texts/s.ts'
import styles from './log.module.css'

/** Page with the log of the latest import or sync. It also updates while the import or sync is running. */
export function LatestJobLogPage({ kind }: { readonly kind: LoggedJobKind }) {
  const { text, newest } = useWatch(jobLogProvider(kind))
  const bar = (
    <VomoAppBar
      title={kind === 'import' ? S.importLogTitle : S.syncLogTitle}
      actions={
        <AppBarTextButton isMain text={S.shareSyncLog} onTap={() => NavigationHelper.goJobLogFiles(kind)} />
      }
    />
  )
  return (
    <PageScaffold appBar={bar}>
      <div className={styles.newest} role="status" hidden={newest === ''}>
        <Lines text={newest.trim()} />
      </div>
      <div className={styles.log}>
        <Lines text={text.trimEnd()} />
      </div>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

/** Whether this line of a sync log begins a new section, such as the backup. */
const isSectionStart = (line: string): boolean =>
  [S.logRestoreData, S.logRestoreMedia, S.logBackup, S.logBackupData, S.logBackupMedia].some((head) =>
    line.endsWith(head),
  )

/** Shows the lines of a log. The emoji at the start of each line has a column of its own, so that lines are easy to find. */
function Lines({ text }: { readonly text: string }) {
  return text.split('\n').map((line, index) => {
    const [, emoji = '', rest = line] = /^(\p{Extended_Pictographic}\uFE0F?) *(.*)$/u.exec(line) ?? []
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: lines are only added at the end
      <p key={index} className={styles.line} data-head={index === 0 || isSectionStart(line)}>
        <span>{emoji}</span>
        {/* Lets long file names break into lines after each underscore. */}
        <span>{rest.replaceAll('_', '_\u200b')}</span>
      </p>
    )
  })
}
