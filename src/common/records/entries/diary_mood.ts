/** A mood is an emoji or one of the diary's own pictures; the empty text is neither. */
export const DiaryMood = {
  isAssetsEmoji: (mood: string): boolean => mood.startsWith('assets'),

  isEmoji: (mood: string): boolean => mood !== '' && !DiaryMood.isAssetsEmoji(mood),
}
