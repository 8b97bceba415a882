import { PushPinIcon } from '@phosphor-icons/react/PushPin'
import { pinDiaryViewModelProvider } from '#app/state/entries/pin_diary_view_model.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

export const pinEntry: CardAction = {
  icon: PushPinIcon,
  title: ({ isPinned }) => (isPinned ? S.tagUnpin : S.tagPin),
  isAvailable: ({ type }) => type !== 'review',
  run({ diary, isPinned, ref }) {
    const pins = ref.notifier(pinDiaryViewModelProvider)
    return isPinned ? pins.removeDiary(diary.id) : pins.addDiary(diary.id)
  },
}
