import { useEffect } from 'react'
import { usePopGuard } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'

/** Back, a drag, a tap beside a sheet and a closed page throw away nothing that somebody has typed, unless they want that. */
export function useConfirmDiscard(wouldLose: () => boolean): void {
  usePopGuard(async () => !wouldLose() || confirmDiscard())
  useEffect(() => {
    const ask = (event: Event) => wouldLose() && event.preventDefault()
    window.addEventListener('beforeunload', ask)
    return () => window.removeEventListener('beforeunload', ask)
  })
}

export async function confirmDiscard(): Promise<boolean> {
  const dialog = { content: S.discardTyped, confirm: S.discard, cancel: S.keepWriting }
  return (await NavigationHelper.showWarn(dialog)) === true
}
