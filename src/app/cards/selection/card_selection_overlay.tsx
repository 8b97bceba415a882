import { handlesOwnTaps } from '#app/cards/inner_taps.ts'
import { haptics } from '#app/layers/haptics.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diarySelectorProvider, isSelectingIn } from '#app/state/selection/diary_selector.ts'
import { SelectionMark } from '#app/widgets/icons/selection_mark.tsx'
import { S } from '#common/texts/s.ts'
import styles from './card_selection_overlay.module.css'

/** Covers a card while the user selects entries in its list, so that each tap selects the entry. */
export function CardSelectionOverlay() {
  const { diary, diariesType: type } = useCard()
  const { id } = diary
  const isSelecting = useWatch(diarySelectorProvider, isSelectingIn(type))
  const isSelected = useWatch(diarySelectorProvider, ({ selectedIds }) => selectedIds.has(id))
  const selector = useNotifier(diarySelectorProvider)
  if (!isSelecting) return null
  const toggle = () => {
    haptics.selectionClick()
    selector.toggleSelect(diary)
  }
  return (
    <button
      type="button"
      data-choice
      {...handlesOwnTaps}
      aria-pressed={isSelected}
      aria-label={S.multiSelect}
      className={styles.overlay}
      onClick={toggle}
    >
      {isSelected && <SelectionMark isChosen />}
    </button>
  )
}
