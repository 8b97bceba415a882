/*
 * Repairs all pictures in one of three ways and tells the user how it went. The core is asked to
 * start the job, showJobProgress follows it, and the texts for the chosen repair turn its outcome
 * into one toast.
 */
import { core } from '#app/bridge/core.ts'
import { UnsavedStorage } from '#app/bridge/unsaved_storage.ts'
import { showJobProgress } from '#app/layers/show_job_progress.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { type Repair, type RepairOutcome, repairJob } from '#common/jobs/repair_job.ts'
import { S } from '#common/texts/s.ts'

interface Words {
  /** While the core looks for something to do. */
  readonly start: string
  readonly end: (outcome: RepairOutcome) => string
  readonly failure: (why: string) => string
}

const words = (): Readonly<Record<Repair, Words>> => ({
  folders: { start: '', end: () => S.operationSuccess, failure: (why) => why },
  endings: {
    start: S.checkingPictures,
    end: ({ changed }) => S.picturesChecked(changed),
    failure: S.picturesNotChecked,
  },
  heic: {
    start: S.convertingHeic,
    end: ({ examined, changed, skipped }) => S.heicConverted(examined, changed, skipped),
    failure: S.heicNotConverted,
  },
})

/** Covers the page until the core has been through all pictures. Whatever is done by then stays done. */
export async function repairPictures(repair: Repair): Promise<void> {
  // A falsy answer means that the job wasn't started, so there is no progress to wait for.
  if (!(await saveOrToast(async () => core.media.repair(repair, UnsavedStorage.all())))) return
  const { start, end, failure } = words()[repair]
  const job = await showJobProgress(repairJob, start)
  if (job?.result) ToastHelper.showToast(end(job.result))
  else if (job?.status !== 'cancelled') {
    // Reached when the job ended without a result or showJobProgress gave no job. If there is no
    // reason, the text for errorStopped is used. A cancelled job gets no toast.
    ToastHelper.showToast(failure(S[job?.reason ?? 'errorStopped']))
  }
}
