import { createContext, useContext } from 'react'
import type { DiariesType } from '#common/records/entries/diaries_type.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'

/** What a list tells each of its cards. */
export interface CardInfo {
  readonly diary: Diary
  readonly cardType: DiaryCardType
  readonly diariesType: DiariesType
  /** Whether the day stands before the time, because the list doesn't say it. */
  readonly showDate?: boolean
  readonly isFirst?: boolean
  readonly isLast?: boolean
  /** The words that a search has found there; cards mark them. */
  readonly foundWords?: string
  /** Photographs are shown whole, one below the other. */
  readonly expandImage?: boolean
  /** Whether comments follow; left out, it is as the person likes it in all lists. */
  readonly showComment?: boolean
}

export const CardContext = createContext<CardInfo | undefined>(undefined)

/** The entry on whose card a view stands, and how it is shown there. */
export function useCard(): CardInfo {
  const place = useContext(CardContext)
  if (!place) throw new Error('This view stands on no card')
  return place
}
