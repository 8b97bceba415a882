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
