import type { LayerResult } from '#app/navigation/layer_result.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import type { StoredMediaGroup } from '#common/editing/apply_media_group_edit.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { S } from '#common/texts/s.ts'
import { MediaGroupConfigPage } from './media_group_config_page.tsx'

/**
 * Lets the user edit a media group in the entry's text, and returns the changed group. If the returned group has no media, the
 * caller must remove it from the text. The user has already confirmed that.
 */
export async function editMediaGroup(group: StoredMediaGroup): LayerResult<StoredMediaGroup> {
  const { ref } = AppGlobalRef
  const added: DiaryMedia[] = []
  const answer = await NavigationHelper.showBottomDialog<StoredMediaGroup>(
    <MediaGroupConfigPage
      group={group}
      medias={ref.read(editMediasProvider)}
      onAdded={(medias) => added.push(...medias)}
    />,
    {
      pageName: '/MediaGroupConfigPage',
      halfScreen: true,
      halfScreenHeightPercent: 0.85,
      showDragHandle: true,
      surfaceColor: true,
    },
  )
  const keys = answer?.data.mediaKeys ?? []
  // Removes media that the user added for the group but didn't keep in it. They would stay in the entry without being visible.
  const edit = ref.notifier(editMediasProvider)
  for (const media of added) if (!keys.includes(mediaKeyOf(media))) edit.removeImage(media)
  if (!answer || keys.length > 0) return answer
  const isSingle = group.data.mediaKeys.length === 1 && group.data.mediaType === 'image'
  const question = isSingle
    ? { title: S.removeImage, content: S.removeImageConfirm }
    : { title: S.removeMediaGroup, content: S.removeMediaGroupConfirm }
  return (await NavigationHelper.showWarn(question)) ? answer : null
}
