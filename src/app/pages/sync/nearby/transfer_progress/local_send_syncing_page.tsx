/*
 * Displays a running transfer from three shared sources: the nearby devices status, the newest
 * line of the sync log and the latest jobs. It only reads them and offers no button, so it neither
 * controls nor ends the transfer. Missing values have fallback texts, so the page can already be
 * shown before the transfer reports anything.
 */
import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { ArticleIcon } from '@phosphor-icons/react/Article'
import { CaretDoubleDownIcon } from '@phosphor-icons/react/CaretDoubleDown'
import { CaretDoubleUpIcon } from '@phosphor-icons/react/CaretDoubleUp'
import { DeviceMobileIcon } from '@phosphor-icons/react/DeviceMobile'
import { DeviceTabletIcon } from '@phosphor-icons/react/DeviceTablet'
import { latestJobs } from '#app/bridge/latest_jobs.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { jobLogProvider } from '#app/state/log/job_log.ts'
import { nearbyDevicesProvider } from '#app/state/nearby/nearby_devices.ts'
import { syncJobKind } from '#common/records/sync/sync_job.ts'
import { S } from '#common/texts/s.ts'
import styles from './local_send_syncing_page.module.css'

/** Covers the whole app during a transfer between two devices. */
export function LocalSendSyncingPage() {
  const thisDevice = useWatch(nearbyDevicesProvider, ({ server }) => server.name)
  const transfer = useWatch(nearbyDevicesProvider, (status) => status.transfer)
  // Trimmed so that a line of nothing but white space counts as empty and gives way to the
  // preparing text.
  const log = useWatch(jobLogProvider('sync'), ({ newest }) => newest.trim())
  // The text needs a line break between title and hint. In a translation without one, `hint` is
  // undefined and its paragraph stays empty.
  const [title, hint] = S.syncingDataDoNotLeave.split('\n')
  // Only 'pull' turns the arrows up and adds the media progress. Types 'push' and 'pullAndPush',
  // and a transfer that isn't known yet, show the arrows down.
  const isPull = transfer?.type === 'pull'
  return (
    <div className={styles.card}>
      <ArrowsClockwiseIcon size={48} className={styles.sign} />
      <h2 className={styles.title}>{title}</h2>
      <p className={styles.hint}>{hint}</p>
      <div className={styles.devices}>
        <DeviceMobileIcon size={22} />
        <span>{thisDevice || S.thisDevice}</span>
        {isPull ? <CaretDoubleUpIcon size={22} /> : <CaretDoubleDownIcon size={22} />}
        <span />
        <DeviceTabletIcon size={22} />
        <span>{transfer?.otherDevice || S.remoteDeviceName}</span>
      </div>
      <p className={styles.caption}>
        <ArticleIcon size={20} />
        {S.syncLogTitle}
        <span>{transfer?.speed}</span>
      </p>
      <p className={styles.log}>{log || S.preparingToStartSync}</p>
      {isPull && <MediaProgress />}
    </div>
  )
}

function MediaProgress() {
  // Before a sync job exists, or while its step is null, the starting text is shown.
  const job = useSignal(latestJobs).find(({ kind }) => kind === syncJobKind.name)
  return <p className={styles.progress}>{job?.progress.step ?? S.syncMediaFilesStarting}</p>
}
