import { latestJobOf, latestJobs } from '#app/bridge/latest_jobs.ts'
import { keepScreenOn } from '#app/device/keep_screen_on.ts'
import { syncJobKind } from '#common/records/sync/sync_job.ts'

/** Keeps the screen on while a sync runs, because a phone that goes to sleep would interrupt it. */
export function keepScreenOnDuringSync(): () => void {
  let releaseWakeLock: (() => void) | undefined
  const release = () => {
    releaseWakeLock?.()
    releaseWakeLock = undefined
  }
  const stop = latestJobs.subscribe(() => {
    if (latestJobOf(syncJobKind)?.status === 'running') releaseWakeLock ??= keepScreenOn()
    else release()
  })
  return () => {
    stop()
    release()
  }
}
