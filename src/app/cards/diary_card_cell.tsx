import { memo } from 'react'
import { useLanguage } from '#app/layers/language.ts'
import { CardContext, type CardPlace } from '#app/state/entries/card_place.ts'
import { DiaryCell } from './diary_cell.tsx'

/** One entry of a list. It is drawn again when the entry is another value, and not when only the list has changed. */
export const DiaryCardCell = memo(function DiaryCardCell(place: CardPlace) {
  useLanguage()
  return (
    <CardContext value={place}>
      <DiaryCell />
    </CardContext>
  )
})
