import { ownTaps } from '#app/cards/own_taps.ts'
import { haptics } from '#app/layers/haptics.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diarySelectorProvider, selectsIn } from '#app/state/selection/diary_selector.ts'
import { SelectionMark } from '#app/widgets/signs/selection_mark.tsx'
import { S } from '#common/texts/s.ts'
import styles from './card_selection_overlay.module.css'

/** Lies over a card while entries are chosen in its list: then every tap on it means the entry. */
export function CardSelectionOverlay() {
  const { diary, diariesType: type } = useCard()
  const { id } = diary
  const isAsked = useWatch(diarySelectorProvider, selectsIn(type))
  const isChosen = useWatch(diarySelectorProvider, ({ selectedIds }) => selectedIds.has(id))
  const selector = useNotifier(diarySelectorProvider)
  if (!isAsked) return null
  const toggle = () => {
    haptics.selectionClick()
    selector.toggleSelect(diary)
  }
  return (
    <button
      type="button"
      data-choice
      {...ownTaps}
      aria-pressed={isChosen}
      aria-label={S.multiSelect}
      className={styles.choice}
      onClick={toggle}
    >
      {isChosen && <SelectionMark isChosen />}
    </button>
  )
}
