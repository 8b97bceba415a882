import { useCallback, useRef } from 'react'
import { BugHelper } from '#app/bridge/bug_helper.ts'
import { untilMediaArrived } from '#app/device/pending_media.ts'
import { usePopGuard } from '#app/layers/layer_context.ts'
import { withLoading } from '#app/layers/loading.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { confirmDiscard } from '#app/widgets/dialogs/confirm_discard.ts'
import { AppException } from '#common/errors/app_exception.ts'
import { reasonOf } from '#common/errors/error_reason.ts'
import { errorText } from '#common/errors/error_text.ts'
import { S } from '#common/texts/s.ts'

/** Shorter than this, a person sees no waiting. */
const glance = 300
const longest = 10_000

/** The page closes when all is saved. If that fails it stays open; who leaves again may throw away what isn't saved. */
export function useSaveBeforeLeave(): void {
  const info = useNotifier(diaryEditInfoProvider)
  const hasFailed = useRef(false)
  const leave = useCallback(async () => {
    try {
      // Photos chosen right before leaving are meant to be there.
      await patiently(untilMediaArrived().then(() => info.leave()))
      return true
    } catch (error) {
      BugHelper.report(error)
      if (hasFailed.current) return confirmDiscard()
      hasFailed.current = true
      const goesOn = reasonOf(error) === 'errorTooSlow'
      ToastHelper.showToast(goesOn ? S.stillSaving : S.saveFailed(errorText(error)))
      return false
    }
  }, [info])
  usePopGuard(leave)
}

async function patiently(saving: Promise<void>): Promise<void> {
  const after = (time: number) => new Promise<'late'>((late) => setTimeout(late, time, 'late'))
  if ((await Promise.race([saving, after(glance)])) !== 'late') return
  await withLoading('', async () => {
    const isLate = (await Promise.race([saving, after(longest)])) === 'late'
    if (isLate) throw new AppException('Saving takes too long', 'errorTooSlow')
  })
}
