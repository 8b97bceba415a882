import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { currentLanguage } from '#common/texts/language.ts'

/** Width in px of a card on a phone. */
const width = 326
const lineHeight = 27
const gap = 8

interface EntrySize {
  readonly wordCount: number
  readonly imageCount: number
}

/**
 * Returns a function that estimates the height of a card from the few facts that a list knows about its entry. The better the
 * estimate, the less the list jumps when the user scrolls up to cards that were never rendered.
 */
export function estimateCardHeight(type: DiaryCardType): (entry: EntrySize) => number {
  if (type === 'magazineCard') return () => 126
  if (type === 'newsCard') return ({ wordCount }) => 62 + Math.min(3, linesFor(wordCount)) * 24
  const headerHeight = type === 'timelineTop' ? 62 : 44
  return ({ wordCount, imageCount }) =>
    headerHeight +
    12 +
    16 +
    linesFor(wordCount) * lineHeight +
    picturesHeight(imageCount, type) +
    2 * (20 + gap)
}

/** A Chinese character is as wide as two Latin letters. */
const linesFor = (letters: number) => Math.ceil(letters / (currentLanguage() === 'zh' ? 18 : 36))

function picturesHeight(count: number, type: DiaryCardType): number {
  if (count === 0) return 0
  if (type === 'insCard') return width
  if (count === 1) return (width * 3) / 4 + gap
  const columns = count === 2 || count === 4 ? 2 : 3
  return Math.min(3, Math.ceil(count / columns)) * (width / columns) + gap
}
