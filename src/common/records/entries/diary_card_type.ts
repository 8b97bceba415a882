import { S } from '#common/texts/s.ts'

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

export const DiaryCardType = {
  title(type: DiaryCardType): string {
    const titles: Partial<Record<DiaryCardType, string>> = {
      timeline: S.timelineCardWithLeft,
      insCard: S.bigImageCard,
      mixCard: S.mixCard,
      timelineTop: S.timelineCardWithTop,
      magazineCard: S.magazineCard,
      expandedCard: S.borderlessCard,
      newsCard: S.newsMagazineCard,
    }
    return titles[type] ?? S.normalCard
  },

  /** What people have to know before they choose it. */
  subtitle(type: DiaryCardType): string | undefined {
    if (type === 'expandedCard') return S.expandedCardCommentIndexHint
    if (type === 'magazineCard') return S.magazineCardDesc
    return type === 'newsCard' ? S.newsMagazineCardDesc : undefined
  },

  /** Whether a line parts the cards, which then lie on the page itself. */
  showSeparator: (type: DiaryCardType): boolean => type === 'newsCard' || type === 'expandedCard',
}
