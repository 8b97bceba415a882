import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import {
  areAllSelectedProvider,
  diarySelectorProvider,
  selectedIdsProvider,
} from '#app/state/selection/diary_selector.ts'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { useSingleRun } from '#app/widgets/use_single_run.ts'
import { S } from '#common/texts/s.ts'
import styles from './selector_app_bar.module.css'

/** Top bar that replaces the page's own one while the user selects entries. */
export function SelectorAppBar({ darkStatusBar }: { readonly darkStatusBar?: boolean | undefined }) {
  const selector = useNotifier(diarySelectorProvider)
  const { length: count } = useWatch(selectedIdsProvider)
  const selectAll = useSingleRun(() => selector.selectAll())
  const button = (text: string, tap: () => void) => (
    <button type="button" className={styles.button} onClick={tap}>
      {text}
    </button>
  )
  return (
    <VomoAppBar
      darkStatusBar={darkStatusBar}
      leading={button(S.cancel, () => selector.exitSelect())}
      title={<span className={styles.title}>{S.selectedDiaries(count)}</span>}
      actions={
        useWatch(areAllSelectedProvider)
          ? button(S.unselectAll, () => selector.unSelectAll())
          : button(S.selectAll, selectAll)
      }
    />
  )
}
