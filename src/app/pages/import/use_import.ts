import { useEffect, useEffectEvent } from 'react'
import { core } from '#app/bridge/core.ts'
import { latestJobOf } from '#app/bridge/latest_jobs.ts'
import { FileHelper } from '#app/device/save_media_files.ts'
import { showJobProgress } from '#app/layers/show_job_progress.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useSingleRun } from '#app/widgets/use_single_run.ts'
import { type ImportSource, importJobKind } from '#common/jobs/import_job.ts'
import { S } from '#common/texts/s.ts'
import type { Instant } from '#common/time/instant.ts'

/**
 * Returns a function that lets the user pick a file, imports it and shows the progress. If an import is still running when the
 * page opens, because the browser has reloaded it, its progress is shown again.
 */
export function useImport(openedAt: Instant): (source: ImportSource) => void {
  const resumeRunningJob = useEffectEvent(() => {
    if (latestJobOf(importJobKind)?.status === 'running') void finish()
  })
  useEffect(() => resumeRunningJob(), [])
  return useSingleRun(async (source) => {
    const path = await FileHelper.pickFile()
    if (!path) return
    await core.import.start(source, path, openedAt)
    await finish()
  })
}

async function finish(): Promise<void> {
  const job = await showJobProgress(importJobKind, S.importing)
  if (!job) return ToastHelper.showToast(S.importFailed(S.errorStopped))
  const { reason, result } = job
  const words = reason ? S.importFailed(S[reason]) : result?.message
  if (words === undefined) return
  if (!reason && !result?.skippedCount) return ToastHelper.showToast(words)
  // Shows a dialog and not a toast. An import can take an hour, and a toast would be gone before the user returns and reads
  // what is missing.
  const wantsLog = await NavigationHelper.showWarn({
    content: words,
    cancel: S.gotIt,
    confirm: S.viewLogTitle,
  })
  if (wantsLog) void NavigationHelper.goJobLog('import')
}
