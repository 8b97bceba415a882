/** A mood is an emoji or one of the diary's own pictures; the empty text is neither. */
export const DiaryMood = {
  isAssetsEmoji: (mood: string): boolean => mood.startsWith('assets'),

  isEmoji: (mood: string): boolean => mood !== '' && !DiaryMood.isAssetsEmoji(mood),

  /** For a screen reader: "assets/images/o_big_smile.png" is a big smile. */
  nameOf: (mood: string): string =>
    DiaryMood.isAssetsEmoji(mood) ? mood.replace(/^.*\/[go]_|\.png$/g, '').replaceAll('_', ' ') : mood,
}
