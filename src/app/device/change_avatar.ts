import { core } from '#app/bridge/core.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { choosePictureOrLink } from './choose_picture_or_link.ts'

/** Lets the user choose another profile picture, or none. */
export async function changeAvatar(): Promise<void> {
  const { ref } = AppGlobalRef
  const picture = await choosePictureOrLink(ref.read(diaryUserStateProvider).avatar)
  if (picture === null) return
  await saveOrToast(async () => {
    const isStored = picture === '' || isWebLink(picture)
    const name = isStored ? picture : await core.media.saveAvatar(picture)
    await ref.notifier(diaryUserStateProvider).setLocalAvatar(name)
  })
}
