import type { allTexts } from '#common/texts/all_texts.ts'
import { S } from '#common/texts/s.ts'

type Named = keyof typeof allTexts & `mood_${string}`

/**
 * Functions for moods. A mood is an emoji or the path of one of the app's own images. An empty string means that there is no
 * mood.
 */
export const DiaryMood = {
  isAssetsEmoji: (mood: string): boolean => mood.startsWith('assets'),

  isEmoji: (mood: string): boolean => mood !== '' && !DiaryMood.isAssetsEmoji(mood),

  /**
   * Returns the name of a mood for screen readers: that of "assets/images/o_big_smile.png" is "big smile". An image from a
   * newer app version is named after its file.
   */
  nameOf(mood: string): string {
    const name = /\/[go]_(\w+)\.png$/.exec(mood)?.[1]
    return name === undefined ? mood : (S[`mood_${name}` as Named] ?? name.replaceAll('_', ' '))
  },
}
