/** Now to past, and past to now. */
export const appDiaryOrders = ['byTimeToPast', 'byTimeToNow'] as const

export type AppDiaryOrder = (typeof appDiaryOrders)[number]
