import type { allTexts } from '#common/texts/all_texts.ts'
import { S } from '#common/texts/s.ts'

type Named = keyof typeof allTexts & `mood_${string}`

/** A mood is an emoji or the path of one of the app's own images. An empty string is neither. */
export const DiaryMood = {
  isAssetsEmoji: (mood: string): boolean => mood.startsWith('assets'),

  isEmoji: (mood: string): boolean => mood !== '' && !DiaryMood.isAssetsEmoji(mood),

  /**
   * Returns a mood's name for screen readers: "assets/images/o_big_smile.png" is "big smile". Images of newer app versions are
   * named after their files.
   */
  nameOf(mood: string): string {
    const name = /\/[go]_(\w+)\.png$/.exec(mood)?.[1]
    return name === undefined ? mood : (S[`mood_${name}` as Named] ?? name.replaceAll('_', ' '))
  },
}
