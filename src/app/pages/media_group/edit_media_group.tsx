import type { Answer } from '#app/navigation/answer.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import type { StoredGroup } from '#common/editing/arrange_group.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { S } from '#common/texts/s.ts'
import { MediaGroupConfigPage } from './media_group_config_page.tsx'

/**
 * Opens the sheet of a group within the text of the entry that is written. Answers with the group as it is to stand
 * there; one without media is to go, and the person has agreed to that.
 */
export async function editMediaGroup(group: StoredGroup): Answer<StoredGroup> {
  const { ref } = AppGlobalRef
  const added: DiaryMedia[] = []
  const answer = await NavigationHelper.showBottomDialog<StoredGroup>(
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
  // What was added for the group and then left out of it would belong to the entry unseen.
  const edit = ref.notifier(editMediasProvider)
  for (const media of added) if (!keys.includes(mediaKeyOf(media))) edit.removeImage(media)
  if (!answer || keys.length > 0) return answer
  const isSingle = group.data.mediaKeys.length === 1 && group.data.mediaType === 'image'
  const question = isSingle
    ? { title: S.removeImage, content: S.removeImageConfirm }
    : { title: S.removeMediaGroup, content: S.removeMediaGroupConfirm }
  return (await NavigationHelper.showWarn(question)) ? answer : null
}
