/*
 * Shows the sync state on the home page as an icon button whose tap fits that state. Three watched
 * providers are reduced to one ButtonState, and that single key picks the icon, the label and the
 * tap action from three records. In the idle and needsSync states a tap starts a sync; during a
 * sync or after one it opens the sync status. Without a configured sync method it asks whether to
 * go to the sync settings.
 */
import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { CloudIcon } from '@phosphor-icons/react/Cloud'
import { CloudArrowUpIcon } from '@phosphor-icons/react/CloudArrowUp'
import { CloudCheckIcon } from '@phosphor-icons/react/CloudCheck'
import { CloudSlashIcon } from '@phosphor-icons/react/CloudSlash'
import { WarningCircleIcon } from '@phosphor-icons/react/WarningCircle'
import type { ReactNode } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { startConfiguredSync } from '#app/state/sync/start_sync.ts'
import { syncConfigProvider } from '#app/state/sync/sync_config.ts'
import { syncStateProvider } from '#app/state/sync/sync_state.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import type { SyncStatus } from '#common/records/sync/sync_job.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { S } from '#common/texts/s.ts'
import styles from './home_sync_button.module.css'

/**
 * The records below use this union as their key type, so a new SyncStatus does not compile until
 * it has an icon, a label and a tap action.
 */
type ButtonState = SyncStatus | 'noSyncMethod'

const icons: Record<ButtonState, ReactNode> = {
  noSyncMethod: <CloudSlashIcon size={22} />,
  idle: (
    <span className={styles.idle}>
      <CloudIcon size={22} />
      <ArrowsClockwiseIcon size={9} weight="bold" />
    </span>
  ),
  needsSync: <CloudArrowUpIcon size={22} className={styles.waiting} />,
  syncing: <ArrowsClockwiseIcon size={22} className={styles.turning} />,
  success: <CloudCheckIcon size={22} />,
  failure: <WarningCircleIcon size={22} className={styles.failure} />,
}

/** Button with the sync status. A tap starts a sync, or shows details of the running or last one. */
export function HomeSyncButton() {
  const isWanted = useWatch(diaryConfigStateProvider, ({ showSyncButton }) => showSyncButton)
  const isSyncSetUp = useWatch(syncConfigProvider, SyncPreference.isOn)
  const status = useWatch(syncStateProvider, (state) => state.status)
  // A configured sync keeps the button visible even when showSyncButton is off. With neither,
  // nothing is rendered.
  if (!isWanted && !isSyncSetUp) return null
  // Without a configured sync the status is ignored, so a leftover 'failure' still shows as
  // 'noSyncMethod'.
  const buttonState: ButtonState = isSyncSetUp ? status : 'noSyncMethod'
  return (
    <IconButton label={labels[buttonState]()} onTap={tapActions[buttonState]}>
      <span key={buttonState} className={styles.icon}>
        {icons[buttonState]}
      </span>
    </IconButton>
  )
}

/**
 * Functions instead of plain strings, so that the texts are read from S on each render and not
 * once when the module loads.
 */
const labels: Record<ButtonState, () => string> = {
  noSyncMethod: () => S.noSyncMethodDetected,
  idle: () => S.syncNow,
  needsSync: () => S.syncNow,
  syncing: () => S.syncing,
  success: () => S.syncSuccess,
  failure: () => S.syncFail,
}

const sync = () => void startConfiguredSync('sync')
const showStatus = () => void NavigationHelper.showSyncStatus()

const tapActions: Record<ButtonState, () => void> = {
  noSyncMethod: () => void offerSyncSettings(),
  idle: sync,
  needsSync: sync,
  syncing: showStatus,
  success: showStatus,
  failure: showStatus,
}

async function offerSyncSettings(): Promise<void> {
  const wantsSettings = await NavigationHelper.showWarn({
    title: S.noSyncMethodDetected,
    content: S.noSyncMethodConfiguredHint,
    confirm: S.goToSettings,
  })
  // A falsy answer leaves the user on the home page.
  if (wantsSettings) await NavigationHelper.goSyncPage()
}
