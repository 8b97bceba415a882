import { S } from '#common/texts/s.ts'
import type { texts } from '#common/texts/texts.ts'

type Named = keyof typeof texts & `mood_${string}`

/** A mood is an emoji or one of the diary's own pictures; the empty text is neither. */
export const DiaryMood = {
  isAssetsEmoji: (mood: string): boolean => mood.startsWith('assets'),

  isEmoji: (mood: string): boolean => mood !== '' && !DiaryMood.isAssetsEmoji(mood),

  /** For a screen reader: "assets/images/o_big_smile.png" is a big smile. A later version may have others. */
  nameOf(mood: string): string {
    const name = /\/[go]_(\w+)\.png$/.exec(mood)?.[1]
    return name === undefined ? mood : (S[`mood_${name}` as Named] ?? name.replaceAll('_', ' '))
  },
}
