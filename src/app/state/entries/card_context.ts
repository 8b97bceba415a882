import { createContext, useContext } from 'react'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import type { DiariesType } from '#common/records/entry_lists/pages_with_entry_cards.ts'

/** What a list passes to each of its cards. */
export interface CardInfo {
  readonly diary: Diary
  readonly cardType: DiaryCardType
  readonly diariesType: DiariesType
  /** Whether the card shows the date before the time, because the list doesn't show it. */
  readonly showDate?: boolean
  readonly isFirst?: boolean
  readonly isLast?: boolean
  /** Text of the search that has found this entry. Cards highlight it. */
  readonly foundWords?: string
  /** Whether photos are shown in full, one below the other. */
  readonly expandImage?: boolean
  /** Whether comments are shown below the entry. By default the user's setting decides. */
  readonly showComment?: boolean
}

export const CardContext = createContext<CardInfo | undefined>(undefined)

/** Returns the card on which a component is: its entry, and how that is shown. */
export function useCard(): CardInfo {
  const card = useContext(CardContext)
  if (!card) throw new Error('This view stands on no card')
  return card
}
