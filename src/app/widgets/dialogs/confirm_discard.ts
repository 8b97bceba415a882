import { useEffect } from 'react'
import { usePopGuard } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'

/** Asks the user before typed text is lost by going back, by closing a sheet, or by closing the browser tab. */
export function useConfirmDiscard(hasUnsavedText: () => boolean): void {
  usePopGuard(async () => !hasUnsavedText() || confirmDiscard())
  useEffect(() => {
    const onBeforeUnload = (event: Event) => hasUnsavedText() && event.preventDefault()
    window.addEventListener('beforeunload', onBeforeUnload)
    return () => window.removeEventListener('beforeunload', onBeforeUnload)
  })
}

export async function confirmDiscard(): Promise<boolean> {
  const dialog = { content: S.discardTyped, confirm: S.discard, cancel: S.keepWriting }
  return (await NavigationHelper.showWarn(dialog)) === true
}
