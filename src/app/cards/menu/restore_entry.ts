import { ArrowCounterClockwiseIcon } from '@phosphor-icons/react/ArrowCounterClockwise'
import { trashDiaryProvider } from '#app/state/trash/trash_diary.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

export const restoreEntry: CardAction = {
  icon: ArrowCounterClockwiseIcon,
  title: () => S.restore,
  run: ({ diary, ref }) => ref.notifier(trashDiaryProvider).restoreDiary(diary),
}
