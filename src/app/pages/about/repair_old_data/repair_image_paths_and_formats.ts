import { core } from '#app/bridge/core.ts'
import { UnsavedWorkStorage } from '#app/bridge/unsaved_work_storage.ts'
import { showJobProgress } from '#app/layers/show_job_progress.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import {
  type ImageRepair,
  type ImageRepairOutcome,
  imageRepairJobKind,
} from '#common/jobs/image_repair_job.ts'
import { S } from '#common/texts/s.ts'

interface ProgressTexts {
  /** Text that is shown when a picture repair starts, until the core reports progress. */
  readonly start: string
  readonly end: (outcome: ImageRepairOutcome) => string
  readonly failure: (reason: string) => string
}

const textsByRepair = (): Readonly<Record<ImageRepair, ProgressTexts>> => ({
  folders: { start: '', end: () => S.operationSuccess, failure: (reason) => reason },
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

/**
 * Runs a repair of all pictures and blocks the page until it ends. If it is cancelled or fails, pictures already repaired stay
 * repaired.
 */
export async function repairImagePathsAndFormats(repair: ImageRepair): Promise<void> {
  if (!(await saveOrToast(async () => core.media.repair(repair, UnsavedWorkStorage.all())))) return
  const { start, end, failure } = textsByRepair()[repair]
  const job = await showJobProgress(imageRepairJobKind, start)
  if (job?.result) ToastHelper.showToast(end(job.result))
  else if (job?.status !== 'cancelled') {
    ToastHelper.showToast(failure(S[job?.reason ?? 'errorStopped']))
  }
}
