import { TrashIcon } from '@phosphor-icons/react/Trash'
import { blowAway } from '#app/cards/dust/blow_away.ts'
import { leavingDiariesProvider } from '#app/state/entries/leaving_diaries.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

/** It only goes into the recycle bin, so nobody is asked. */
export const deleteEntry: CardAction = {
  icon: TrashIcon,
  title: () => S.delete,
  isDestructive: true,
  showsAtOnce: true,
  run: ({ diary, ref }) => ref.notifier(leavingDiariesProvider).delete([diary.id], blowAway(diary.id)),
}
