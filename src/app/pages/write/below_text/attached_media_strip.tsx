/*
 * Shows the media that belong to an entry but not to a place in its text, and lets the user open,
 * rename, delete and reorder them. Each action asks first where needed and then changes the
 * entry's media through the notifier, whose new list is filtered and shown again.
 */
import { MediaStrip } from '#app/editor/media_strip/media_strip.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { showChoicePopover } from '#app/widgets/dialogs/choice_popover.tsx'
import { onTapMedia } from '#app/widgets/media/on_tap_media.ts'
import { withoutExtension } from '#common/files/without_extension.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'

/** Shows the entry's media that aren't placed within its text. */
export function DiaryEditImage() {
  const edit = useNotifier(editMediasProvider)
  // The strip and the viewer both get this filtered list, so an index from the strip points to the
  // same item in the viewer.
  const medias = useWatch(editMediasProvider).filter(DiaryMedia.isNotInDiary)
  const remove = async (media: DiaryMedia) => {
    const dialog = { title: S.confirmDeleteTitle, content: S.deleteIrreversibleHint, confirm: S.delete }
    if (await NavigationHelper.showWarn(dialog)) edit.removeImage(media)
  }
  const rename = async (media: DiaryMedia) => {
    const text = withoutExtension(DiaryMedia.title(media))
    const name = await NavigationHelper.showEditDialog({ text, hint: S.fileDisplayName, look: 'name' })
    // An empty, cancelled or unchanged name changes nothing, so updateTime moves only with a real
    // rename. The copy leaves the watched object untouched.
    if (name && name !== media.name) edit.updateMedias([{ ...media, name, updateTime: now() }])
  }
  const open = async (media: DiaryMedia, index: number, tile: HTMLElement) => {
    const isNamed = MediaType.isFileOrAudio(media.mediaType)
    // Pictures and other unnamed media skip the menu and open at once. If the menu is closed
    // without a choice, neither branch below runs.
    const act = isNamed ? await showChoicePopover(tile, '/imageSelector', menuItems()) : 'open'
    if (act === 'open') onTapMedia(media, medias, index)
    if (act === 'rename') await rename(media)
  }
  return (
    <MediaStrip
      medias={medias}
      onTap={open}
      onDelete={remove}
      onReorder={(all) => edit.updateMedias(all)}
      canFold
    />
  )
}

/** Menu for audio and other files. They can be renamed, because they are shown by their name, unlike pictures. */
const menuItems = () =>
  [
    { text: S.preview, value: 'open' },
    { text: S.edit, value: 'rename' },
  ] as const
