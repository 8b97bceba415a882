import { TrashIcon } from '@phosphor-icons/react/Trash'
import { leavingDiariesProvider } from '#app/state/entries/leaving_diaries.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'
import type { CardAction } from './card_action.ts'

/** As long as the card takes to go, see `diary_cell.module.css`. */
const farewell = 700

/** It only goes into the recycle bin, so nobody is asked. */
export const deleteEntry: CardAction = {
  icon: TrashIcon,
  title: () => S.delete,
  isDestructive: true,
  run: ({ diary, ref }) => ref.notifier(leavingDiariesProvider).delete([diary.id], sleep(farewell)),
}
