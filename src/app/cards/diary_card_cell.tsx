import { memo } from 'react'
import { ErrorBoundary } from '#app/layers/error_boundary.tsx'
import { useLanguage } from '#app/layers/language.ts'
import { CardContext, type CardInfo } from '#app/state/entries/card_context.ts'
import { BrokenEntryCard } from './broken_entry_card.tsx'
import { DiaryCell } from './diary_cell.tsx'

/** An entry in a list. It is only rendered again when the entry itself changes, not with each change of the list. */
export const DiaryCardCell = memo(function DiaryCardCell(info: CardInfo) {
  useLanguage()
  return (
    <CardContext value={info}>
      <ErrorBoundary errorView={BrokenEntryCard}>
        <DiaryCell />
      </ErrorBoundary>
    </CardContext>
  )
})
