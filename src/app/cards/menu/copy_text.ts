import { CopyIcon } from '@phosphor-icons/react/Copy'
import { plainText } from '#app/cards/body/body_text.ts'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

export const copyText: CardAction = {
  icon: CopyIcon,
  title: () => S.copyToClipboard,
  isAvailable: ({ diary }) => plainText(diary.event) !== '',
  run: ({ diary }) => ClipboardHelper.copy(plainText(diary.event)),
}
