/*
 * Shows the tool buttons that the preferences make visible, with the save button beside them and
 * the formatting panel above while it is switched on. Each tool gets the same context, the
 * provider container and the editor, and does its own work with them. Saving here means asking the
 * page to close with true, unless a new entry is still empty.
 */
import { CheckIcon } from '@phosphor-icons/react/Check'
import { hasPendingMedia } from '#app/device/pending_media.ts'
import type { QuillControllerContainer } from '#app/editor/editor_with_body.ts'
import { keepFocus, RichTextPanel } from '#app/editor/tools/rich_text_panel.tsx'
import { ToolbarButton } from '#app/editor/tools/toolbar_button.tsx'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { usableWhileMenuIsOpen } from '#app/layers/toolbar_while_menu_is_open.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { visibleFunctionButtonsProvider } from '#app/state/toolbar/button_config_state.ts'
import { editShowRichEditorButtonsProvider } from '#app/state/toolbar/format_buttons_visible.ts'
import { SendButton } from '#app/widgets/buttons/send_button.tsx'
import { S } from '#common/texts/s.ts'
import styles from './diary_edit_toolbar.module.css'
import { toolbarButtons } from './toolbar_buttons.ts'

interface Props {
  readonly editor: QuillControllerContainer
}

/** Toolbar at the bottom of the editor: buttons to add things to the entry, and one to save and close it. */
export function DiaryEditToolbar({ editor }: Props) {
  const ref = useContainer()
  const context = { ref, editor }
  const ids = useWatch(visibleFunctionButtonsProvider)
  const size = useWatch(diaryConfigStateProvider, ({ toolbarIconSize }) => toolbarIconSize)
  const isFormatting = useWatch(editShowRichEditorButtonsProvider)
  // Reads the state at the moment of the tap. An empty new entry gets a hint and stays open, while
  // an existing entry that was emptied still closes.
  const save = () => {
    // Media still pending count as content, so an entry whose only picture hasn't arrived yet
    // isn't taken for empty.
    const isEmpty = !editor.hasContent && ref.read(editMediasProvider).length === 0 && !hasPendingMedia()
    if (isEmpty && ref.notifier(diaryEditInfoProvider).isNew) ToastHelper.showToast(S.saveDiaryHint)
    else NavigationHelper.maybePop(true)
  }
  return (
    <>
      {isFormatting && <RichTextPanel editor={editor} />}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: only the buttons inside can be pressed */}
      <div className={styles.toolbar} onMouseDown={keepFocus} {...usableWhileMenuIsOpen}>
        <div className={styles.strip}>
          {ids.map((id) => {
            // An id without a button in the table is skipped, so a stored id that is unknown here
            // leaves no gap.
            const button = toolbarButtons[id]
            return button && <ToolbarButton key={id} button={button} context={context} size={size} />
          })}
        </div>
        <SendButton label={S.save} onTap={save}>
          <CheckIcon size={19} weight="bold" />
        </SendButton>
      </div>
    </>
  )
}
