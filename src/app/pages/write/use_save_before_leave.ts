import { useCallback, useRef } from 'react'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { untilMediaArrived } from '#app/device/pending_media.ts'
import { usePopGuard } from '#app/layers/layer_context.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { confirmDiscard } from '#app/widgets/dialogs/confirm_discard.ts'
import { classifyError } from '#common/errors/error_reason.ts'
import { AppException } from '#common/errors/error_with_reason.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { S } from '#common/texts/s.ts'

/** Time in ms before a loading indicator is shown while an entry is being saved. Shorter waits aren't noticed. */
const loadingDelay = 300
const timeout = 10_000

/**
 * Saves the entry before the editor closes. If saving fails, the editor stays open. At the next attempt to close it, the user
 * can discard the unsaved changes.
 */
export function useSaveBeforeLeave(): void {
  const info = useNotifier(diaryEditInfoProvider)
  const hasFailed = useRef(false)
  const leave = useCallback(async () => {
    try {
      // Photos that the user chose right before leaving must be added to the entry first.
      await withLoadingIfSlow(untilMediaArrived().then(() => info.leave()))
      return true
    } catch (error) {
      BugHelper.report(error)
      if (hasFailed.current) return confirmDiscard()
      hasFailed.current = true
      const isStillSaving = classifyError(error) === 'errorTooSlow'
      ToastHelper.showToast(isStillSaving ? S.stillSaving : S.saveFailed(localizedErrorText(error)))
      return false
    }
  }, [info])
  usePopGuard(leave)
}

async function withLoadingIfSlow(saving: Promise<void>): Promise<void> {
  const after = (time: number) => new Promise<'late'>((late) => setTimeout(late, time, 'late'))
  if ((await Promise.race([saving, after(loadingDelay)])) !== 'late') return
  await withLoadingCover('', async () => {
    const isLate = (await Promise.race([saving, after(timeout)])) === 'late'
    if (isLate) throw new AppException('Saving takes too long', 'errorTooSlow')
  })
}
