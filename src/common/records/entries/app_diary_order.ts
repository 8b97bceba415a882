/** Orders for a list of entries: newest first, and oldest first. */
export const appDiaryOrders = ['byTimeToPast', 'byTimeToNow'] as const

export type AppDiaryOrder = (typeof appDiaryOrders)[number]
