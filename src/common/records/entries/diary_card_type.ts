/** The looks of an entry in a list, in the order whose positions the preferences store. */
export const diaryCardTypes = [
  'card',
  'timeline',
  'horCard',
  'oldCard',
  'insCard',
  'mixCard',
  'timelineTop',
  'detailCard',
  'timeCapsuleCard',
  'magazineCard',
  'randomReview',
  'expandedCard',
  'newsCard',
] as const

export type DiaryCardType = (typeof diaryCardTypes)[number]

export const DiaryCardTypeExt = {
  /** Whether a line parts the cards, which then lie on the page itself. */
  showSeparator: (type: DiaryCardType): boolean => type === 'newsCard' || type === 'expandedCard',
}
