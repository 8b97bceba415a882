import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { currentLanguage } from '#common/texts/language.ts'

/** Of a phone's card, in points. */
const width = 326
const line = 27
const gap = 8

interface Measures {
  readonly wordCount: number
  readonly imageCount: number
}

/**
 * How high a card will be, from the little that a list knows of its entry. The better the guess, the less a list moves
 * when somebody scrolls up into what was never drawn.
 */
export function estimateCardHeight(type: DiaryCardType): (entry: Measures) => number {
  if (type === 'magazineCard') return () => 126
  if (type === 'newsCard') return ({ wordCount }) => 62 + Math.min(3, linesFor(wordCount)) * 24
  const around = type === 'timelineTop' ? 62 : 44
  return ({ wordCount, imageCount }) =>
    around + 12 + 16 + linesFor(wordCount) * line + picturesHeight(imageCount, type) + 2 * (20 + gap)
}

/** A Chinese letter is as wide as two others. */
const linesFor = (letters: number) => Math.ceil(letters / (currentLanguage() === 'zh' ? 18 : 36))

function picturesHeight(count: number, type: DiaryCardType): number {
  if (count === 0) return 0
  if (type === 'insCard') return width
  if (count === 1) return (width * 3) / 4 + gap
  const columns = count === 2 || count === 4 ? 2 : 3
  return Math.min(3, Math.ceil(count / columns)) * (width / columns) + gap
}
