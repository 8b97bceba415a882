import { S } from '#common/texts/s.ts'

/** Styles in which cards show entries. The preferences store positions in this list. */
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

  /** Returns a hint about a card style that users should read before they choose it, or undefined if the style has none. */
  subtitle(type: DiaryCardType): string | undefined {
    if (type === 'expandedCard') return S.expandedCardCommentIndexHint
    if (type === 'magazineCard') return S.magazineCardDesc
    return type === 'newsCard' ? S.newsMagazineCardDesc : undefined
  },

  /** Whether cards of this style are separated by lines. They then have no background of their own. */
  showSeparator: (type: DiaryCardType): boolean => type === 'newsCard' || type === 'expandedCard',
}
