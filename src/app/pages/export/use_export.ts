import { useEffect, useEffectEvent } from 'react'
import { latestJobOf } from '#app/bridge/latest_jobs.ts'
import { showJobProgress } from '#app/layers/show_job_progress.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { exportStateProvider } from '#app/state/export/export_state.ts'
import { useSingleRun } from '#app/widgets/use_single_run.ts'
import { type ExportOutcome, exportJobKind } from '#common/jobs/export_job.ts'
import { S } from '#common/texts/s.ts'
import { shareOrSaveArchive } from './share_or_save_archive.ts'

/**
 * Returns a function that runs an export, shows its progress and then offers the archive. If an export is still running when
 * the page opens, because the browser has reloaded it, its progress is shown again.
 */
export function useExport(kind: ExportOutcome['kind']): (start: () => Promise<void>) => void {
  const exportState = useNotifier(exportStateProvider)
  const finish = async () => {
    const job = await showJobProgress(exportJobKind, S.waitToExport)
    if (!job || job.reason) return ToastHelper.showToast(S.exportFailed(S[job?.reason ?? 'errorStopped']))
    if (!job.result) return
    const { message, path } = job.result
    ToastHelper.showToast(message)
    if (path === '' || job.result.kind !== kind) return
    exportState.exported(path)
    // The export's message can name missing files. The sheet that opens here shows the message too, because the toast soon
    // disappears.
    await shareOrSaveArchive(path, message)
  }
  const resumeRunningJob = useEffectEvent(() => {
    if (latestJobOf(exportJobKind)?.status === 'running') void finish()
  })
  useEffect(() => resumeRunningJob(), [])
  return useSingleRun(async (start) => {
    await start()
    await finish()
  })
}
