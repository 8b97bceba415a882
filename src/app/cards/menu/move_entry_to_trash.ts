import { TrashIcon } from '@phosphor-icons/react/Trash'
import { disintegrate } from '#app/cards/disintegration/disintegrate.ts'
import { deletedDiariesProvider } from '#app/state/entries/entries_being_deleted.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

/** Deletes an entry without asking for confirmation, because it is only moved to the recycle bin. */
export const moveEntryToTrash: CardAction = {
  icon: TrashIcon,
  title: () => S.delete,
  isDestructive: true,
  runsBeforeClosing: true,
  run: ({ diary, ref }) => ref.notifier(deletedDiariesProvider).delete([diary.id], disintegrate(diary.id)),
}
