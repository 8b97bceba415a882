/** By the entry's time or the comment's own, from now to the past or from the past to now. */
export const appCommentDiaryOrders = [
  'byDiaryTimeToPast',
  'byDiaryTimeToNow',
  'byCommentTimeToPast',
  'byCommentTimeToNow',
] as const

export type AppCommentDiaryOrder = (typeof appCommentDiaryOrders)[number]
