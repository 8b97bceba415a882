import { memo } from 'react'
import { ErrorBoundary } from '#app/layers/error_boundary.tsx'
import { useLanguage } from '#app/layers/language.ts'
import { CardContext, type CardPlace } from '#app/state/entries/card_place.ts'
import { DiaryCell } from './diary_cell.tsx'
import { UndrawnCard } from './undrawn_card.tsx'

/** One entry of a list. It is drawn again when the entry is another value, and not when only the list has changed. */
export const DiaryCardCell = memo(function DiaryCardCell(place: CardPlace) {
  useLanguage()
  return (
    <CardContext value={place}>
      <ErrorBoundary errorView={UndrawnCard}>
        <DiaryCell />
      </ErrorBoundary>
    </CardContext>
  )
})
