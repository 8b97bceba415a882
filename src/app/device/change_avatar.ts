import { core } from '#app/bridge/core.ts'
import { telling } from '#app/layers/telling.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { inputImageLink } from './input_image_link.ts'
import { MediaHelper } from './media_helper.ts'

/** Lets the person choose another picture of themselves, or none. */
export async function changeAvatar(): Promise<void> {
  const source = await NavigationHelper.pickImage()
  await telling(async () => {
    const name = source === 'none' ? '' : source && (await (source === 'album' ? fromAlbum : fromLink)())
    if (name !== null) await AppGlobalRef.ref.notifier(diaryUserStateProvider).setLocalAvatar(name)
  })
}

async function fromAlbum(): Promise<string | null> {
  const [photo] = await MediaHelper.pickMedia('image', { maxCount: 1 })
  return photo ? core.media.saveAvatar(photo.path) : null
}

function fromLink(): Promise<string | null> {
  const { avatar } = AppGlobalRef.ref.read(diaryUserStateProvider)
  return inputImageLink(isWebLink(avatar) ? avatar : '')
}
