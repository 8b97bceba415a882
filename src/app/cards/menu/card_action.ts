import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { MenuAction } from '#app/widgets/dialogs/menu_action.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiariesType } from '#common/records/entry_lists/pages_with_entry_cards.ts'

/** The card on which an action runs. */
export interface CardActionTarget {
  readonly diary: Diary
  readonly type: DiariesType
  readonly isPinned: boolean
  /** The provider container of the whole app, because an action may take longer than the card exists. */
  readonly ref: ProviderContainer
}

export type CardAction = MenuAction<CardActionTarget>
