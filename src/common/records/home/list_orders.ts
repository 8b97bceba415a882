/** Orders for a list of entries: newest first, and oldest first. */
export const appDiaryOrders = ['byTimeToPast', 'byTimeToNow'] as const

export type AppDiaryOrder = (typeof appDiaryOrders)[number]

/**
 * Orders for a list of commented entries: by the time of the entry or of the comment, newest first (`ToPast`) or oldest first
 * (`ToNow`).
 */
export const appCommentDiaryOrders = [
  'byDiaryTimeToPast',
  'byDiaryTimeToNow',
  'byCommentTimeToPast',
  'byCommentTimeToNow',
] as const

export type AppCommentDiaryOrder = (typeof appCommentDiaryOrders)[number]

/** Orders for a list of starred entries. The last two sort by the number of stars, fewest first and most first. */
export const appStarDiaryOrders = [
  'byDiaryTimeToPast',
  'byDiaryTimeToNow',
  'byStarCount',
  'byStarCountDesc',
] as const
export type AppStarDiaryOrder = (typeof appStarDiaryOrders)[number]
