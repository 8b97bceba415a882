/*
 * Holds the choice sheets for the order of a plain list and of the commented entries. Both only
 * build the options and return the result of showChoiceSheet, so storing the choice is up to the
 * caller.
 */
import { showChoiceSheet } from '#app/widgets/sheets/choice_sheet.tsx'
import type { AppCommentDiaryOrder, AppDiaryOrder } from '#common/records/home/list_orders.ts'
import { S } from '#common/texts/s.ts'

/**
 * Has one criterion in two directions, so the titles alone tell the choices apart.
 */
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

/**
 * Two choices share each title here, so the subtitle with the direction is needed to tell them
 * apart.
 */
export const changeCommentDiaryOrder = (current: AppCommentDiaryOrder) =>
  showChoiceSheet<AppCommentDiaryOrder>({
    title: S.commentOrder,
    current,
    choices: [
      { value: 'byCommentTimeToPast', title: S.orderByCommentTime, subtitle: S.orderByAddTimeDesc },
      { value: 'byCommentTimeToNow', title: S.orderByCommentTime, subtitle: S.orderByAddTime },
      { value: 'byDiaryTimeToPast', title: S.orderByDiaryTime, subtitle: S.orderByAddTimeDesc },
      { value: 'byDiaryTimeToNow', title: S.orderByDiaryTime, subtitle: S.orderByAddTime },
    ],
    pageName: '/CommentsDiaryOrderView',
  })
