import type { MouseEvent } from 'react'
import type { QuillControllerContainer } from '#app/editor/editor_with_body.ts'
import { usableWhileMenuIsOpen } from '#app/layers/toolbar_while_menu_is_open.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { richEditorOrdersProvider } from '#app/state/toolbar/format_button_order.ts'
import { richEditorStyles } from '#common/records/preferences/general_preferences.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import { richTextButtons } from './rich_text_buttons.ts'
import { ToolbarButton } from './toolbar_button.tsx'
import styles from './tools.module.css'

/** Handler for `onMouseDown` that keeps the focus in the editor, so that cursor and keyboard stay when a button is pressed. */
export const keepFocus = (event: MouseEvent) => event.preventDefault()

/** Panel with all formats and other changes to an editor's text, in one scrolling row or as a grid. */
export function RichTextPanel({ editor }: { readonly editor: QuillControllerContainer }) {
  const ref = useContainer()
  const order = useWatch(richEditorOrdersProvider)
  const style = useWatch(diaryConfigStateProvider, ({ editStyle }) =>
    valueAtOrFirst(richEditorStyles, editStyle),
  )
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only the buttons inside are interactive
    <div
      className={styles.panel}
      onMouseDown={keepFocus}
      {...usableWhileMenuIsOpen}
      // Makes each change an undo step of its own. Otherwise undo would also remove the letters typed just before.
      onClickCapture={() => editor.quill.history.cutoff()}
    >
      <div className={styles[style]}>
        {order.map((id) => (
          <div key={id} className={styles.slot} data-button={id}>
            {richTextButtons(id).map((button) => (
              <ToolbarButton key={button.id} button={button} context={{ ref, editor }} />
            ))}
          </div>
        ))}
      </div>
    </div>
  )
}
