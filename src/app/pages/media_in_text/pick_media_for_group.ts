import { MediaHelper } from '#app/device/media_helper.ts'
import { showChoicePopover } from '#app/widgets/dialogs/choice_popover.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'

type Category = 'image' | 'audio' | 'file'

/**
 * Lets the user pick more media for a media group. They must be of the same kind as the others, except that a group of pictures
 * can also contain videos.
 */
export async function pickMediaForGroup(
  category: Category,
  maxCount: number,
  button: HTMLElement,
): Promise<readonly DiaryMedia[]> {
  if (category === 'file') return MediaHelper.pickFiles({ maxCount })
  if (category === 'audio') return MediaHelper.pickMedia('audio', { maxCount })
  const kind = await showChoicePopover(button, '/groupMediaSelector', [
    { text: S.imageLabel, value: 'image' },
    { text: S.video, value: 'video' },
  ] as const)
  return kind ? MediaHelper.pickMedia(kind, { maxCount, mayLive: true }) : []
}
