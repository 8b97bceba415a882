/*
 * Builds toolbar buttons for one kind of media, and adds picked media to the entry. A tap asks
 * where the media should go before it picks them, since only a group within the text has a maximum
 * size. `addBelow` just stores the media, while `addToText` stores them and then inserts a group
 * that refers to them by key. Both end with `askWhichMove`.
 */
import type { Icon } from '@phosphor-icons/react'
import { askWhichMove } from '#app/device/ask_which_move.ts'
import type { EditButton, EditTools } from '#app/editor/tools/edit_button.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { editShowRichEditorButtonsProvider } from '#app/state/toolbar/edit_show_rich_editor_buttons.ts'
import { chooseBeside } from '#app/widgets/dialogs/choice_bubble.tsx'
import { mostInGroup } from '#common/editing/arrange_group.ts'
import { MediaGroupTemplate } from '#common/pictures/media_group_template.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { MediaType } from '#common/records/media/media_type.ts'

interface MediaKind {
  /**
   * Also names the chooser: "video" gives "/videoSelector".
   */
  readonly id: string
  readonly icon: Icon
  readonly label: () => string
  /** What the bubble offers: below the text, or within it. */
  readonly texts: () => readonly [below: string, within: string]
  readonly pick: (limit?: { readonly maxCount?: number }) => Promise<readonly DiaryMedia[]>
}

/** A button that adds media of one kind. A long press goes to the chooser at once, and puts them below the text. */
export function mediaButton({ id, icon, label, texts, pick }: MediaKind): EditButton {
  const pickBelow = async (tools: EditTools) => addBelow(tools, await pick())
  return {
    id,
    label,
    icon,
    async onTap(tools, button) {
      const [below, within] = texts()
      const isWithin = await chooseBeside(button, `/${id}Selector`, [
        { text: below, value: false },
        { text: within, value: true },
      ])
      // Three outcomes: true is within the text, false is below it, and any other result means
      // that nothing was chosen. That's why false is compared explicitly.
      if (isWithin) await addToText(tools, await pick({ maxCount: mostInGroup }))
      else if (isWithin === false) await pickBelow(tools)
    },
    onLongPress: pickBelow,
  }
}

export async function addBelow({ ref }: EditTools, picked: readonly DiaryMedia[]): Promise<void> {
  // Leaves before the buttons for words are hidden, so an empty pick changes nothing.
  if (picked.length === 0) return
  // The buttons for words stand where they would show.
  ref.notifier(editShowRichEditorButtonsProvider).hide()
  await askWhichMove(ref.notifier(editMediasProvider).addMedias(picked))
}

export async function addToText({ ref, editor }: EditTools, picked: readonly DiaryMedia[]): Promise<void> {
  const [first] = picked
  if (!first) return
  // Stored first, because the group needs the keys and the count of what was really added. Three
  // added media get the default layout for three. The group's type follows the first picked one.
  const added = ref.notifier(editMediasProvider).addInText(picked)
  await editor.insertMediaGroup(
    MediaGroupData.of({
      mediaKeys: added.map(mediaKeyOf),
      mediaType: MediaType.mediaGroupCategory(first.mediaType),
      layoutTemplate: MediaGroupTemplate.defaultForCount(added.length).id,
    }),
  )
  await askWhichMove(added)
}
