/*
 * Undo and redo buttons on top of Quill's history. The direction doubles as the name of the
 * history's stack and of its method, so one hook and one function serve both buttons. Each button
 * is disabled while its stack is empty.
 */
import { ArrowArcLeftIcon } from '@phosphor-icons/react/ArrowArcLeft'
import { ArrowArcRightIcon } from '@phosphor-icons/react/ArrowArcRight'
import type Quill from 'quill/core'
import { useSyncExternalStore } from 'react'
import { commitComposition } from '#app/editor/ime_composition.ts'
import { S } from '#common/texts/s.ts'
import type { EditButton } from './edit_button.ts'

type Direction = 'undo' | 'redo'

function useIsEmpty(quill: Quill, direction: Direction): boolean {
  // The snapshot is a boolean, so React renders the button again only when the stack becomes empty
  // or stops being so, not after each typed letter.
  return useSyncExternalStore(
    (changed) => {
      quill.on('text-change', changed)
      return () => quill.off('text-change', changed)
    },
    () => quill.history.stack[direction].length === 0,
  )
}

/** Undo and redo focus the editor. If it had no focus before, the focus is removed again, so that no keyboard opens. */
async function undoOrRedo(quill: Quill, direction: Direction): Promise<void> {
  await commitComposition(quill)
  // Must be read before the next line, which itself focuses the editor.
  const isFocused = quill.hasFocus()
  quill.history[direction]()
  if (!isFocused) quill.blur()
}

export const undoButton: EditButton = {
  id: 'undo',
  icon: ArrowArcLeftIcon,
  label: () => S.undo,
  useButtonState: ({ editor }) => ({ isDisabled: useIsEmpty(editor.quill, 'undo') }),
  onTap: ({ editor }) => undoOrRedo(editor.quill, 'undo'),
}

export const redoButton: EditButton = {
  id: 'redo',
  icon: ArrowArcRightIcon,
  label: () => S.editorRedo,
  useButtonState: ({ editor }) => ({ isDisabled: useIsEmpty(editor.quill, 'redo') }),
  onTap: ({ editor }) => undoOrRedo(editor.quill, 'redo'),
}
