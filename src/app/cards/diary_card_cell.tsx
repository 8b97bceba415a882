import { memo } from 'react'
import { ErrorBoundary } from '#app/layers/error_boundary.tsx'
import { useLanguage } from '#app/layers/language.ts'
import { CardContext, type CardInfo } from '#app/state/entries/card_context.ts'
import { BrokenCard } from './broken_card.tsx'
import { DiaryCell } from './diary_cell.tsx'

/** One entry of a list. It is drawn again when the entry is another value, and not when only the list has changed. */
export const DiaryCardCell = memo(function DiaryCardCell(place: CardInfo) {
  useLanguage()
  return (
    <CardContext value={place}>
      <ErrorBoundary errorView={BrokenCard}>
        <DiaryCell />
      </ErrorBoundary>
    </CardContext>
  )
})
