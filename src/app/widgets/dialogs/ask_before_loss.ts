import { usePopGuard } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'

/** Back, a drag or a tap beside a sheet throws away nothing that somebody has typed there, unless they want that. */
export function useAskBeforeLoss(wouldLose: () => boolean): void {
  usePopGuard(async () => !wouldLose() || mayDiscard())
}

export async function mayDiscard(): Promise<boolean> {
  const dialog = { content: S.discardTyped, confirm: S.discard, cancel: S.keepWriting }
  return (await NavigationHelper.showWarn(dialog)) === true
}
