import { ownTaps } from '#app/cards/own_taps.ts'
import { haptics } from '#app/layers/haptics.ts'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diariesTypeProvider, diaryCellProvider } from '#app/state/entries/list_providers.ts'
import { diarySelectorProvider, selectsIn } from '#app/state/selection/diary_selector.ts'
import { ChosenSign } from '#app/widgets/signs/chosen_sign.tsx'
import { S } from '#common/texts/s.ts'
import styles from './card_choice.module.css'

/** Lies over a card while entries are chosen in its list: then every tap on it means the entry. */
export function CardChoice() {
  const scope = useContainer()
  const type = useWatch(diariesTypeProvider)
  const id = useWatch(diaryCellProvider, (diary) => diary.id)
  const isAsked = useWatch(diarySelectorProvider, selectsIn(type))
  const isChosen = useWatch(diarySelectorProvider, ({ selectedIds }) => selectedIds.has(id))
  const selector = useNotifier(diarySelectorProvider)
  if (!isAsked) return null
  const toggle = () => {
    haptics.selectionClick()
    selector.toggleSelect(scope.read(diaryCellProvider))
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
      {isChosen && <ChosenSign isChosen />}
    </button>
  )
}
