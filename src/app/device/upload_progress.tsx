import { type ReadonlySignal, signal } from '@preact/signals-core'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { DialogButtons, DialogFrame } from '#app/widgets/dialogs/dialog_frame.tsx'
import { ProgressBar } from '#app/widgets/feedback/progress_bar.tsx'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import type { ChosenFile } from '#common/files/chosen_file.ts'
import { S } from '#common/texts/s.ts'
import { uploadFiles } from './upload.ts'
import styles from './upload_progress.module.css'

/** Delay in ms before the dialog with the progress opens. Most uploads have ended by then. */
const dialogDelay = 400

let uploadCount = 0

/**
 * Uploads chosen files. A dialog shows the progress of a long upload. If the user closes it, the upload is cancelled and the
 * result is empty.
 */
export async function uploadWithProgress(
  files: readonly File[],
  onArrived?: (file: ChosenFile, index: number) => void,
): Promise<ChosenFile[]> {
  // Several uploads can run at the same time. Each must close only its own dialog, because closing a dialog cancels its upload.
  const tag = `/UploadProgress ${++uploadCount}`
  const abortController = new AbortController()
  const share = signal(0)
  const openDialog = async () => {
    const content = <UploadProgress share={share} />
    await layers.push({ tag, view: { kind: 'dialog', hideBarrier: false, isDismissible: true, content } })
    abortController.abort()
  }
  const dialogTimer = setTimeout(openDialog, dialogDelay)
  try {
    return await uploadFiles(files, {
      signal: abortController.signal,
      ...(onArrived && { onArrived }),
      onProgress: (done) => {
        share.value = done
      },
    })
  } catch (error) {
    if (!abortController.signal.aborted)
      ToastHelper.showToast(S.loadFailedWithError(localizedErrorText(error)))
    return []
  } finally {
    clearTimeout(dialogTimer)
    layers.dismiss(tag)
  }
}

function UploadProgress({ share }: { readonly share: ReadonlySignal<number> }) {
  return (
    <DialogFrame title={S.processing}>
      <div className={styles.progress}>
        <ProgressBar label={S.processing} share={useSignal(share)} />
      </div>
      <DialogButtons>
        <AppButton look="secondary" text={S.cancel} onTap={() => layers.pop()} />
      </DialogButtons>
    </DialogFrame>
  )
}
