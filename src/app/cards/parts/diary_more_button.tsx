import { DotsThreeVerticalIcon } from '@phosphor-icons/react/DotsThreeVertical'
import { useCardActionTarget } from '#app/cards/menu/card_action.ts'
import { openEntryMenu } from '#app/cards/menu/open_entry_menu.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { S } from '#common/texts/s.ts'
import styles from './diary_more_button.module.css'

/**
 * Button that opens the menu of an entry. A long press on the card opens the same menu, but not every user knows that gesture.
 */
export function DiaryMoreButton() {
  const getTarget = useCardActionTarget()
  const type = useCard().diariesType
  const isEnabled = useWatch(diaryConfigStateProvider, ({ showMoreButton }) => showMoreButton)
  if (!isEnabled || type === 'share' || type === 'trash') return null
  return (
    <button
      type="button"
      className={styles.more}
      aria-label={S.moreActions}
      onClick={() => openEntryMenu(getTarget())}
    >
      <DotsThreeVerticalIcon size={20} weight="bold" />
    </button>
  )
}
