/*
 * Opens a choice sheet with the two directions for ordering entries by time, and returns what
 * showChoiceSheet returns for the caller to apply.
 */
import { showChoiceSheet } from '#app/widgets/sheets/choice_sheet.tsx'
import type { AppDiaryOrder } from '#common/records/home/list_orders.ts'
import { S } from '#common/texts/s.ts'

export const changeOrder = (current: AppDiaryOrder) =>
  showChoiceSheet<AppDiaryOrder>({
    title: S.order,
    current,
    choices: [
      { value: 'byTimeToPast', title: S.orderByAddTimeDesc },
      { value: 'byTimeToNow', title: S.orderByAddTime },
    ],
    pageName: '/AppDiaryOrderView',
  })
