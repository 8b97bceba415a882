import { showChoiceSheet } from '#app/widgets/sheets/choice_sheet.tsx'
import { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { S } from '#common/texts/s.ts'

const offered: readonly DiaryCardType[] = [
  'card',
  'expandedCard',
  'timelineTop',
  'magazineCard',
  'newsCard',
  'insCard',
  'mixCard',
]

/** Lets the user choose a style for entry cards and returns it. The saved setting doesn't change. */
export const goCustomDiaryCardTypeDialog = (current: DiaryCardType) =>
  showChoiceSheet<DiaryCardType>({
    title: S.cardStyle,
    current,
    choices: offered.map((value) => ({
      value,
      title: DiaryCardType.title(value),
      subtitle: DiaryCardType.subtitle(value),
    })),
    pageName: '/CustomDiaryCardTypeDialog',
    mayStay: true,
  })
