/**
 * Buttons of the toolbar under an editor. Each button is one object:
 *
 *     export const starButton: EditButton = {
 *       id: 'star',
 *       icon: StarIcon,
 *       label: () => S.rating,
 *       useButtonState: () => ({ isSet: useWatch(diaryEditInfoProvider, (diary) => (diary?.star ?? 0) > 0) }),
 *       async onTap({ ref }, button) {
 *         const info = ref.notifier(diaryEditInfoProvider)
 *         const star = await NavigationHelper.showAttached<number>(button, <EditStar />, { tag: '/starSelector' })
 *         if (star !== null) info.changeStar(star)
 *       },
 *       onLongPress: ({ ref }) => ref.notifier(diaryEditInfoProvider).changeStar(0),
 *     }
 *
 * Buttons for properties of the entry have a file each in `pages/write/toolbar/`. Their ids are the `functionButtonIds` in
 * `common/records/preferences/edit_button_config.ts`; after a new id the compiler asks for its button in `toolbar_buttons.ts`.
 * Users who have changed their toolbar don't get the new button until code adds its id to their stored order.
 *
 * Buttons for the text are in `editor/tools/`. Their ids are the `richTextButtonIds` in `edit_button_config.ts`; after a new id
 * the compiler asks for its button in `rich_text_buttons.ts`. The user decides on their order.
 *
 * - **Panels** are attached to their button by `NavigationHelper.showAttached(button, panel, { tag })`, and close themselves
 *   by `NavigationHelper.dismissTopDialog(tag, result)`. The result null means that the user dismissed the panel: nothing
 *   changes. An empty text or 0 clears the value. The keyboard stays open or closed meanwhile. For more room, use a dialog
 *   from above, a sheet or a page; these have a name in `navigation/pages.ts`.
 * - **The entry** is read by `useWatch(diaryEditInfoProvider, select)` and changed by the methods of `DiaryEditInfo`: mood,
 *   weather, stars, tags, place, time. `EditTags` has its tags as records, and `EditMedias` its media. Each change is shown
 *   at once and saved automatically, so a button never saves.
 * - **The selected text** is `editor.selected`. `useSignal(editor.selected.formats)` returns its formats, with their stored
 *   names and values; `format`, `clearFormats` and `replace` change it, and `editor.insert` inserts an embed. All of them
 *   work with an open or closed keyboard, and during a composition.
 */
import type { ReactElement } from 'react'
import type { QuillControllerContainer } from '#app/editor/editor_with_body.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { ToolbarIcon } from '#app/widgets/buttons/toolbar_svg_item.tsx'

/** What a toolbar button can use when it is tapped. On the pages for templates there is an editor but no entry. */
export interface EditButtonContext {
  readonly editor: QuillControllerContainer
  readonly ref: ProviderContainer
}

interface ButtonState {
  /** Icon in place of the button's own one, for example that of the chosen weather. */
  readonly icon?: ToolbarIcon | undefined
  /** Element in place of the icon, for example the picture of the chosen mood. */
  readonly customIcon?: ReactElement | undefined
  /** Whether the entry has the value or the selected text has the format. The button is then highlighted. */
  readonly isSet?: boolean
  /** Whether the button can't do anything now, such as undo before the first change. */
  readonly isDisabled?: boolean
}

export interface EditButton {
  readonly id: string
  readonly icon: ToolbarIcon
  readonly label: () => string
  /** This is a hook, so that each button subscribes only to what it shows. */
  readonly useButtonState?: (context: EditButtonContext) => ButtonState
  /** Handles a tap. Gets the button's element, so that a panel can be attached to it. */
  readonly onTap: (context: EditButtonContext, button: HTMLElement) => unknown
  /** Handles a double tap. The first tap has already called `onTap`. What `onTap` has opened is closed again. */
  readonly onDoubleTap?: (context: EditButtonContext) => unknown
  /** Handles a long press, which removes the value or format, or is a shortcut for adding one. */
  readonly onLongPress?: (context: EditButtonContext) => unknown
}
