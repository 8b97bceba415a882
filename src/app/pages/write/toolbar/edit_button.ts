import type { Icon } from '@phosphor-icons/react'
import type { QuillControllerContainer } from '#app/editor/quill_controller_container.ts'
import type { DiaryEditInfo } from '#app/state/editing/diary_edit_info.ts'
import type { EditMedias } from '#app/state/editing/edit_medias.ts'
import type { Diary } from '#common/records/entries/diary.ts'

/** What a button of the toolbar works with. */
export interface EditTools {
  readonly info: DiaryEditInfo
  readonly medias: EditMedias
  readonly editor: QuillControllerContainer
}

/** One button of the toolbar: all that there is to say about it, in a file of its own. `edit_buttons.ts` has them all. */
export interface EditButton {
  readonly id: string
  readonly icon: Icon
  readonly label: () => string
  /** Whether the entry has what the button gives; then it glows. */
  readonly isSet: (diary: Diary) => boolean
  /** Gets itself, for what hangs on it. */
  readonly onTap: (tools: EditTools, button: HTMLElement) => void
  /** Takes away again what the button gives. */
  readonly onLongPress?: (tools: EditTools) => void
}
