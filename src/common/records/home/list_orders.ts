/** Orders for a list of entries: newest first (`byTimeToPast`) or oldest first (`byTimeToNow`). */
export const appDiaryOrders = ['byTimeToPast', 'byTimeToNow'] as const

export type AppDiaryOrder = (typeof appDiaryOrders)[number]

/**
 * Orders for a list of entries with comments: by the time of the entry or of its latest comment, newest first (`ToPast`) or
 * oldest first (`ToNow`).
 */
export const appCommentDiaryOrders = [
  'byDiaryTimeToPast',
  'byDiaryTimeToNow',
  'byCommentTimeToPast',
  'byCommentTimeToNow',
] as const

export type AppCommentDiaryOrder = (typeof appCommentDiaryOrders)[number]

/** Orders for a list of entries with stars: newest first, oldest first, fewest stars first, most stars first. */
export const appStarDiaryOrders = [
  'byDiaryTimeToPast',
  'byDiaryTimeToNow',
  'byStarCount',
  'byStarCountDesc',
] as const
export type AppStarDiaryOrder = (typeof appStarDiaryOrders)[number]
