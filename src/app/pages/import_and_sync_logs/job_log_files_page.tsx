import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { jobLogFilesProvider } from '#app/state/log/job_log.ts'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { formatSize } from '#common/files/format_size.ts'
import type { LoggedJobKind } from '#common/logging/logged_job_kind.ts'
import { S } from '#common/texts/s.ts'
import type { Instant } from '#common/time/instant.ts'
import { formatLocalTimestamp } from '#common/time/wall_clock.ts'
import styles from './log.module.css'

/** Page with the log files of the last imports or syncs, which the user can send to support. */
export function JobLogFilesPage({ kind }: { readonly kind: LoggedJobKind }) {
  const answer = useWatch(jobLogFilesProvider(kind))
  const files = useNotifier(jobLogFilesProvider(kind))
  return (
    <PageScaffold
      appBar={<VomoAppBar title={kind === 'import' ? S.importHistoryTitle : S.syncHistoryTitle} />}
    >
      <p className={styles.hint}>{S.tapLogFileToShareHint}</p>
      <QueryView answer={answer} nothing={null} onRetry={() => void files.refresh()}>
        {(logs) => (
          <AppSection>
            {logs.map(({ path, name, size, changed }, index) => (
              <AppListTile
                key={path}
                title={`${index + 1}. ${name}`}
                subtitle={S.logFileMetaSizeCreated(
                  formatSize(size),
                  formatLocalTimestamp(changed as Instant),
                )}
                trailing={false}
                onTap={() => void NavigationHelper.showFileOpDialog(path)}
              />
            ))}
          </AppSection>
        )}
      </QueryView>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
