import type { Icon } from '@phosphor-icons/react'
import { askWhichPhotosStayLive } from '#app/device/ask_which_photos_stay_live.ts'
import type { AddMediaOptions, OnMediasAdded } from '#app/device/media_helper.ts'
import type { EditButton, EditButtonContext } from '#app/editor/tools/edit_button.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { editShowRichEditorButtonsProvider } from '#app/state/toolbar/format_buttons_visible.ts'
import { showChoicePopover } from '#app/widgets/dialogs/choice_popover.tsx'
import { maxMediaGroupSize } from '#common/editing/apply_media_group_edit.ts'
import { MediaGroupTemplate } from '#common/pictures/media_group_template.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { MediaType } from '#common/records/media/media_type.ts'

interface MediaKind {
  readonly id: string
  readonly icon: Icon
  readonly label: () => string
  /** Labels of the two options for new media: below the entry's text, or within it. */
  readonly texts: () => readonly [below: string, within: string]
  readonly pick: (limit: AddMediaOptions) => Promise<readonly DiaryMedia[]>
}

/**
 * Creates a toolbar button that adds media of one kind to the entry. A long press opens the picker at once and adds the media
 * below the text.
 */
export function createMediaButton({ id, icon, label, texts, pick }: MediaKind): EditButton {
  const pickBelow = (context: EditButtonContext) => addMediaBelowText(context, (onPart) => pick({ onPart }))
  return {
    id,
    label,
    icon,
    async onTap(context, button) {
      const [below, within] = texts()
      const isInText = await showChoicePopover(button, `/${id}Selector`, [
        { text: below, value: false },
        { text: within, value: true },
      ])
      if (isInText) await addMediaToText(context, await pick({ maxCount: maxMediaGroupSize }))
      else if (isInText === false) await pickBelow(context)
    },
    onLongPress: pickBelow,
  }
}

/**
 * Lets the user pick media and adds them below the entry's text. Each one is added as soon as it is available, and stays even
 * if others fail or the page closes.
 */
export async function addMediaBelowText(
  { ref }: EditButtonContext,
  pick: (onPart: OnMediasAdded) => Promise<readonly DiaryMedia[]>,
): Promise<void> {
  const added: DiaryMedia[] = []
  const add = (medias: readonly DiaryMedia[]) => {
    // Hides the formatting buttons. While they are shown, the media below the text are hidden.
    if (medias.length > 0) ref.notifier(editShowRichEditorButtonsProvider).hide()
    added.push(...ref.notifier(editMediasProvider).addMedias(medias))
  }
  const all = await pick(add)
  if (added.length === 0) add(all)
  await askWhichPhotosStayLive(added)
}

export async function addMediaToText(
  { ref, editor }: EditButtonContext,
  picked: readonly DiaryMedia[],
): Promise<void> {
  const [first] = picked
  if (!first) return
  const added = ref.notifier(editMediasProvider).addInText(picked)
  await editor.insertMediaGroup(
    MediaGroupData.of({
      mediaKeys: added.map(mediaKeyOf),
      mediaType: MediaType.mediaGroupCategory(first.mediaType),
      layoutTemplate: MediaGroupTemplate.defaultForCount(added.length).id,
    }),
  )
  await askWhichPhotosStayLive(added)
}
