import { EyeSlashIcon } from '@phosphor-icons/react/EyeSlash'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

export const toggleBlur: CardAction = {
  icon: EyeSlashIcon,
  title: ({ diary }) => (diary.blur ? S.cancelBlur : S.blur),
  run: ({ diary, ref }) => ref.notifier(diaryCacheProvider).change(diary, { blur: !diary.blur }),
}
