import { ChatCircleDotsIcon } from '@phosphor-icons/react/ChatCircleDots'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

export const addComment: CardAction = {
  icon: ChatCircleDotsIcon,
  title: () => S.comment,
  isAvailable: ({ type }) => type !== 'review',
  run: ({ diary }) => NavigationHelper.addOrEditComment(diary.id),
}
