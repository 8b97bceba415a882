import { memo } from 'react'
import { useLanguage } from '#app/layers/language.ts'
import { ProviderScope } from '#app/providers/provider_scope.tsx'
import {
  diariesTypeProvider,
  diaryCardTypeProvider,
  diaryCellProvider,
} from '#app/state/entries/list_providers.ts'
import type { DiariesType } from '#common/records/entries/diaries_type.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { diaryIsFirstProvider, diaryIsLastProvider, diaryShowDateProvider } from './cell_scope.ts'
import { DiaryCell } from './diary_cell.tsx'

interface Props {
  readonly diary: Diary
  readonly cardType: DiaryCardType
  readonly diariesType: DiariesType
  readonly showDate?: boolean
  readonly isFirst?: boolean
  readonly isLast?: boolean
}

/** One entry of a list. It is drawn again when the entry is another value, and not when only the list has changed. */
export const DiaryCardCell = memo(function DiaryCardCell(props: Props) {
  useLanguage()
  const { diary, cardType, diariesType, showDate = false, isFirst = false, isLast = false } = props
  return (
    <ProviderScope
      overrides={[
        diaryCellProvider.overrideWith(diary),
        diaryCardTypeProvider.overrideWith(cardType),
        diariesTypeProvider.overrideWith(diariesType),
        diaryShowDateProvider.overrideWith(showDate),
        diaryIsFirstProvider.overrideWith(isFirst),
        diaryIsLastProvider.overrideWith(isLast),
      ]}
    >
      <DiaryCell />
    </ProviderScope>
  )
})
