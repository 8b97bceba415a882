import { TrashIcon } from '@phosphor-icons/react/Trash'
import { trashDiaryProvider } from '#app/state/trash/trash_diary.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

export const deleteForever: CardAction = {
  icon: TrashIcon,
  title: () => S.deleteForever,
  subtitle: () => S.deleteIrreversibleHint,
  isDestructive: true,
  run: ({ diary, ref }) => ref.notifier(trashDiaryProvider).deleteDiary(diary),
}
