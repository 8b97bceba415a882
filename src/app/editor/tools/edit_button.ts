/**
 * The buttons under the thumb. Each is one object with all that there is to say about it:
 *
 *     export const starButton: EditButton = {
 *       id: 'star',
 *       icon: StarIcon,
 *       label: () => S.rating,
 *       useLook: () => ({ isSet: useWatch(diaryEditInfoProvider, (diary) => (diary?.star ?? 0) > 0) }),
 *       async onTap({ ref }, button) {
 *         const info = ref.notifier(diaryEditInfoProvider)
 *         const star = await NavigationHelper.showAttached<number>(button, <EditStar />, { tag: '/starSelector' })
 *         if (star !== null) info.changeStar(star)
 *       },
 *       onLongPress: ({ ref }) => ref.notifier(diaryEditInfoProvider).changeStar(0),
 *     }
 *
 * What an entry can have stands in a file of its own in `pages/write/toolbar/`; its name is one of `functionButtonIds`
 * (`common/records/preferences/edit_button_config.ts`), and the compiler then asks for it in `edit_buttons.ts`.
 * What can be done to words stands in `editor/tools/`, and in `rich_text_buttons.ts`. The person decides on the order.
 *
 * - **A panel** hangs on its button by `NavigationHelper.showAttached(button, panel, { tag })`, and closes itself by
 *   `NavigationHelper.dismissTopDialog(tag, result)`. Null means that the person went away: nothing changes. The empty
 *   text and 0 clear. The keyboard stays as it is meanwhile. What needs more room comes from above, or is a sheet or a
 *   page; it has a name in `navigation/pages.ts`.
 * - **The entry** is read by `useWatch(diaryEditInfoProvider, select)` and changed by the methods of `DiaryEditInfo`:
 *   mood, weather, stars, tags, place, time. `EditTags` has its tags as records, `EditMedias` its media. Each change
 *   shows at once and is saved by itself. A button never saves.
 * - **The words** are those of `editor.selected`: `useSignal(editor.selected.formats)` tells what they bear, under the
 *   stored names and with the stored values; `format`, `clearFormats` and `replace` change them, `editor.insert` puts an
 *   embed there. They work with the keyboard up or down, and within a Chinese word.
 */
import type { ReactElement } from 'react'
import type { QuillControllerContainer } from '#app/editor/quill_controller_container.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { ToolbarIcon } from '#app/widgets/buttons/toolbar_svg_item.tsx'

/** What a button works with. The pages of templates have an editor and no entry. */
export interface EditTools {
  readonly editor: QuillControllerContainer
  readonly ref: ProviderContainer
}

interface Look {
  /** In the place of the usual one: that of the weather itself. */
  readonly icon?: ToolbarIcon | undefined
  /** In the place of any icon: the mood itself. */
  readonly sign?: ReactElement | undefined
  /** The entry has what the button gives, or the words bear it: it glows. */
  readonly isSet?: boolean
  /** There is nothing that it could do now, as with an undo before the first letter. */
  readonly isIdle?: boolean
}

export interface EditButton {
  readonly id: string
  readonly icon: ToolbarIcon
  readonly label: () => string
  /** A hook, so that each button watches only what it shows. */
  readonly useLook?: (tools: EditTools) => Look
  /** Gets the button itself, for what hangs on it. */
  readonly onTap: (tools: EditTools, button: HTMLElement) => unknown
  /** The first tap has acted by then; what it opened is closed again. */
  readonly onDoubleTap?: (tools: EditTools) => unknown
  /** Takes away again what the button gives, or takes a shorter way to it. */
  readonly onLongPress?: (tools: EditTools) => unknown
}
