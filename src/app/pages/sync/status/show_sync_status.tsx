/*
 * Opens a bottom sheet for the sync state and, once it has closed, marks that state as seen and
 * runs what the user picked. The sheet watches `syncStateProvider` and chooses its heading, middle
 * part and buttons by `status`. Two of its buttons do no work themselves: they close the sheet
 * with a function as its result, which `showSyncStatus` calls afterwards.
 */
import { ArticleIcon } from '@phosphor-icons/react/Article'
import { CheckCircleIcon } from '@phosphor-icons/react/CheckCircle'
import { LightbulbIcon } from '@phosphor-icons/react/Lightbulb'
import { WarningCircleIcon } from '@phosphor-icons/react/WarningCircle'
import { useLayer } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { jobLogProvider } from '#app/state/log/job_log.ts'
import { openSyncServiceSettings } from '#app/state/sync/open_sync_service_settings.ts'
import { startConfiguredSync } from '#app/state/sync/start_sync.ts'
import { syncConfigProvider } from '#app/state/sync/sync_config.ts'
import { syncStateProvider } from '#app/state/sync/sync_state.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import type { SyncStatus } from '#common/records/sync/sync_job.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './show_sync_status.module.css'

/**
 * Shows the status of the running or last sync. Once the user has closed it, the sync button no longer reports a successful
 * sync.
 */
export async function showSyncStatus(): Promise<null> {
  // The dialog's result is a function to call after closing. It is nullish when the sheet closes
  // without one, hence the `?.` below.
  const followUp = await NavigationHelper.showBottomDialog<() => unknown>(<SyncStatusBottomSheet />, {
    showDragHandle: true,
    surfaceColor: true,
  })
  // Comes before the follow-up, which may start a new sync: that way the seen mark is set for the
  // status the user has just looked at. The global ref is used since this is no component and
  // can't call hooks.
  AppGlobalRef.ref.notifier(syncStateProvider).noteSeen()
  followUp?.()
  return null
}

function SyncStatusBottomSheet() {
  const { titleId } = useLayer()
  const { status, errorMessage } = useWatch(syncStateProvider)
  // Partial on purpose: a status without an entry, such as one before any sync, falls back to the
  // general heading.
  const titles: Partial<Record<SyncStatus, string>> = {
    success: S.syncSuccess,
    failure: S.syncFail,
    syncing: S.syncing,
  }
  return (
    <section className={styles.sheet}>
      <h2 id={titleId} className={styles.title}>
        {titles[status] ?? S.syncStatus}
      </h2>
      {status === 'success' && <LastTime />}
      {status === 'syncing' && <SyncLogView />}
      {status === 'failure' && (
        <>
          {errorMessage && <ErrorMessageView message={errorMessage} />}
          <TroubleshootingTipsView />
        </>
      )}
      <ActionButtonsView status={status} />
      <AppSafeBottomSpace />
    </section>
  )
}

function LastTime() {
  // A time of 0 stands for "never synced" and must not reach the formatter, which would get it as
  // a real time.
  const time = useWatch(syncConfigProvider, SyncPreference.lastSyncTime)
  return (
    <p className={styles.time}>
      {S.lastSyncTime}: {time === 0 ? S.notSyncBefore : TimeHelper.formatFullTime(time)}
    </p>
  )
}

function SyncLogView() {
  // Trimmed in the selector, so a newest entry of only whitespace becomes '' and its paragraph is
  // left out.
  const newest = useWatch(jobLogProvider('sync'), (log) => log.newest.trim())
  return (
    <div className={styles.box}>
      <h3>
        <ArticleIcon size={18} />
        {S.syncLogTitle}
      </h3>
      {newest && <p className={styles.line}>{newest}</p>}
    </div>
  )
}

/**
 * `role="alert"` lets screen readers announce the message when it appears, without the focus
 * moving there.
 */
function ErrorMessageView({ message }: { readonly message: string }) {
  return (
    <p className={styles.error} role="alert">
      <WarningCircleIcon size={18} />
      {message}
    </p>
  )
}

function TroubleshootingTipsView() {
  // Any type other than 'local', an unset one included, gets all three tips. The texts also serve
  // as list keys, so they have to differ from each other.
  const type = useWatch(syncConfigProvider, SyncPreference.currentSyncType)
  // A local folder needs neither a network nor a cloud service.
  const tips =
    type === 'local'
      ? [S.checkSyncConfig]
      : [S.checkNetworkConnection, S.checkSyncConfig, S.checkCloudService]
  return (
    <div className={styles.box}>
      <h3 className={styles.tips}>
        <LightbulbIcon size={18} />
        {S.commonSolutions}
      </h3>
      <ul>
        {tips.map((tip) => (
          <li key={tip}>
            <CheckCircleIcon size={16} />
            {tip}
          </li>
        ))}
      </ul>
    </div>
  )
}

function ActionButtonsView({ status }: { readonly status: SyncStatus }) {
  const type = useWatch(syncConfigProvider, SyncPreference.currentSyncType)
  // False for a running sync and for any status besides the two results. The sheet then has no
  // button to start a sync.
  const hasEnded = status === 'success' || status === 'failure'
  // Passes the navigation on as the sheet's result instead of calling it here, so that the log
  // page opens after the sheet has closed.
  const viewLog = () => NavigationHelper.pop(() => NavigationHelper.goJobLog('sync'))
  const syncAgain = () => NavigationHelper.pop(() => startConfiguredSync('sync'))
  // Reconfiguring needs a failure and a type with a service behind it: after a failed 'local'
  // sync, or with no type set, just the log and retry buttons remain. It calls
  // `openSyncServiceSettings` directly, not as a follow-up of the sheet.
  return (
    <div className={styles.buttons}>
      {status === 'failure' && type && type !== 'local' && (
        <button
          type="button"
          className={`${styles.text} ${styles.reconfigure}`}
          onClick={() => openSyncServiceSettings(type)}
        >
          {S.reconfigureAction}
        </button>
      )}
      <button type="button" className={styles.text} onClick={viewLog}>
        {S.viewSyncLog}
      </button>
      {hasEnded && <AppButton text={status === 'success' ? S.syncAgain : S.retryAction} onTap={syncAgain} />}
      {status === 'syncing' && <span className={styles.busy}>{S.syncing}</span>}
    </div>
  )
}
