import { CheckIcon } from '@phosphor-icons/react/Check'
import type { MouseEvent } from 'react'
import type { QuillControllerContainer } from '#app/editor/quill_controller_container.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { S } from '#common/texts/s.ts'
import styles from './diary_edit_toolbar.module.css'
import { editButtons } from './edit_buttons.ts'
import { ToolbarButton } from './toolbar_button.tsx'

interface Props {
  readonly editor: QuillControllerContainer
}

/** A press on a button leaves cursor and keyboard where they are. */
const keepFocus = (event: MouseEvent) => event.preventDefault()

/** Under the thumb: what an entry can have, and the way out with everything saved. */
export function DiaryEditToolbar({ editor }: Props) {
  const ref = useContainer()
  const tools = { ref, editor }
  const save = () => {
    const isBare = !editor.hasContent && ref.read(editMediasProvider).length === 0
    if (isBare && ref.notifier(diaryEditInfoProvider).isNew) ToastHelper.showToast(S.saveDiaryHint)
    else NavigationHelper.maybePop(true)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the buttons in it are what can be pressed
    <div className={styles.toolbar} onMouseDown={keepFocus}>
      <div className={styles.strip}>
        {editButtons.map((button) => (
          <ToolbarButton key={button.id} button={button} tools={tools} />
        ))}
      </div>
      <button type="button" className={styles.save} aria-label={S.save} onClick={save}>
        <CheckIcon size={19} weight="bold" />
      </button>
    </div>
  )
}
