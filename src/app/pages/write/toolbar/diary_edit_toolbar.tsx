import { CheckIcon } from '@phosphor-icons/react/Check'
import { type MouseEvent, useRef } from 'react'
import type { QuillControllerContainer } from '#app/editor/quill_controller_container.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { editMediasProvider } from '#app/state/editing/edit_medias.ts'
import { ToolbarSvgItem } from '#app/widgets/buttons/toolbar_svg_item.tsx'
import { S } from '#common/texts/s.ts'
import styles from './diary_edit_toolbar.module.css'
import type { EditButton, EditTools } from './edit_button.ts'
import { editButtons } from './edit_buttons.ts'

interface Props {
  readonly editor: QuillControllerContainer
}

/** A press on a button leaves cursor and keyboard where they are. */
const keepFocus = (event: MouseEvent) => event.preventDefault()

/** Under the thumb: what an entry can have, and the way out with everything saved. */
export function DiaryEditToolbar({ editor }: Props) {
  const info = useNotifier(diaryEditInfoProvider)
  const medias = useNotifier(editMediasProvider)
  const diary = useWatch(diaryEditInfoProvider)
  const tools = { info, medias, editor }
  const save = () => {
    if (info.isNew && !editor.hasContent && diary?.medias.length === 0) ToastHelper.showToast(S.saveDiaryHint)
    else NavigationHelper.maybePop(true)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the buttons in it are what can be pressed
    <div className={styles.toolbar} onMouseDown={keepFocus}>
      <div className={styles.strip}>
        {editButtons.map((button) => (
          <ToolbarButton
            key={button.id}
            button={button}
            tools={tools}
            isSet={diary !== null && button.isSet(diary)}
          />
        ))}
      </div>
      <button type="button" className={styles.save} aria-label={S.save} onClick={save}>
        <CheckIcon size={19} weight="bold" />
      </button>
    </div>
  )
}

interface ButtonProps {
  readonly button: EditButton
  readonly tools: EditTools
  readonly isSet: boolean
}

function ToolbarButton({ button, tools, isSet }: ButtonProps) {
  const { icon, label, onTap, onLongPress } = button
  const place = useRef<HTMLSpanElement>(null)
  return (
    <span ref={place}>
      <ToolbarSvgItem
        icon={icon}
        label={label()}
        selected={isSet}
        onTap={() => place.current && onTap(tools, place.current)}
        {...(onLongPress && { onLongPress: () => onLongPress(tools) })}
      />
    </span>
  )
}
