import { usePopGuard } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { S } from '#common/texts/s.ts'
import { AppDialog } from './app_dialog.tsx'

/** Back, a drag or a tap beside a sheet throws away nothing that somebody has typed there, unless they want that. */
export function useAskBeforeLoss(wouldLose: () => boolean): void {
  usePopGuard(async () => !wouldLose() || (await mayDiscard()) === true)
}

function mayDiscard(): Promise<boolean | null> {
  const content = <AppDialog content={S.discardTyped} confirm={S.discard} cancel={S.keepWriting} />
  return layers.push({ name: '/AppWarnHint', view: { kind: 'dialog', content, hideBarrier: false } })
}
