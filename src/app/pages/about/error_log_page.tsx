/*
 * Lists the error log files and lets the user open a dialog for one of them or delete them all.
 * The list comes from errorLogsProvider: watching it redraws the page, and its notifier loads it
 * again after a deletion or when the user retries.
 */
import { TrashIcon } from '@phosphor-icons/react/Trash'
import { core } from '#app/bridge/core.ts'
import { deleteOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { errorLogsProvider } from '#app/state/about/maintenance.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'
import styles from './about.module.css'

/** Page with the error logs, one file per day, which the user can send to support. */
export function ErrorLogPage() {
  const answer = useWatch(errorLogsProvider)
  const logs = useNotifier(errorLogsProvider)
  // Deletes all logs once the user has confirmed. Declining returns before anything is touched.
  const clear = async () => {
    if (!(await NavigationHelper.showWarn({ title: S.deleteAllDebugLogsTitle }))) return
    await deleteOrToast(() => core.errors.deleteLogs())
    // Runs whatever deleteOrToast returned, so that after a partial deletion the list shows the
    // files that are left.
    await logs.refresh()
  }
  // The delete button needs at least one known file. While the answer has no value yet, or the
  // list is empty, the optional chain gives a falsy result and the button is left out.
  return (
    <PageScaffold
      appBar={
        <VomoAppBar
          title={S.debugLog}
          actions={
            answer.value?.length ? (
              <IconButton label={S.delete} onTap={() => void clear()}>
                <TrashIcon size={22} />
              </IconButton>
            ) : null
          }
        />
      }
    >
      <p className={styles.summary}>{S.tapDebugLogToSend}</p>
      <QueryView answer={answer} nothing={null} onRetry={() => void logs.refresh()}>
        {(files) => (
          <AppSection>
            {files.map(({ name, path }) => (
              <AppListTile
                key={path}
                title={name}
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
