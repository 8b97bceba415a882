import { useEffect, useEffectEvent } from 'react'
import { core } from '#app/bridge/core.ts'
import { jobOf } from '#app/bridge/jobs.ts'
import { FileHelper } from '#app/device/file_helper.ts'
import { showJobProgress } from '#app/layers/show_job_progress.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useSingleRun } from '#app/widgets/use_single_run.ts'
import { type ImportSource, importJob } from '#common/jobs/import_job.ts'
import { S } from '#common/texts/s.ts'
import type { Millis } from '#common/time/millis.ts'

/**
 * Answers what lets the person pick a file and takes it in. An import that is under way when the page opens, since the
 * page was loaded anew, is taken up again.
 */
export function useImport(openedAt: Millis): (source: ImportSource) => void {
  const takeUp = useEffectEvent(() => {
    if (jobOf(importJob)?.status === 'running') void finish()
  })
  useEffect(() => takeUp(), [])
  return useSingleRun(async (source) => {
    const path = await FileHelper.pickFile()
    if (!path) return
    await core.import.start(source, path, openedAt)
    await finish()
  })
}

async function finish(): Promise<void> {
  const job = await showJobProgress(importJob, S.importing)
  if (!job) return ToastHelper.showToast(S.importFailed(S.errorStopped))
  const { reason, result } = job
  const words = reason ? S.importFailed(S[reason]) : result?.words
  if (words === undefined) return
  if (!reason && !result?.leftOut) return ToastHelper.showToast(words)
  // It may have taken an hour, and whoever comes back to it has to hear what is missing.
  const wantsLog = await NavigationHelper.showWarn({
    content: words,
    cancel: S.gotIt,
    confirm: S.viewLogTitle,
  })
  if (wantsLog) void NavigationHelper.goRunLog('import')
}
