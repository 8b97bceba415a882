/*
 * Opens a choice sheet for the order of commented entries. The four choices combine two times,
 * that of the comment and that of the diary, with two directions. The title names the time and the
 * subtitle names the direction.
 */
import { showChoiceSheet } from '#app/widgets/sheets/choice_sheet.tsx'
import type { AppCommentDiaryOrder } from '#common/records/home/list_orders.ts'
import { S } from '#common/texts/s.ts'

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
