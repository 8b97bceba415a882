import { ArrowArcLeftIcon } from '@phosphor-icons/react/ArrowArcLeft'
import { ArrowArcRightIcon } from '@phosphor-icons/react/ArrowArcRight'
import type Quill from 'quill/core'
import { useSyncExternalStore } from 'react'
import { commitComposition } from '#app/editor/composition.ts'
import { S } from '#common/texts/s.ts'
import type { EditButton } from './edit_button.ts'

type Way = 'undo' | 'redo'

function useIsOver(quill: Quill, way: Way): boolean {
  return useSyncExternalStore(
    (changed) => {
      quill.on('text-change', changed)
      return () => quill.off('text-change', changed)
    },
    () => quill.history.stack[way].length === 0,
  )
}

/** Undo and redo focus the editor. Without a focus before, it is removed again, so that no keyboard opens. */
async function step(quill: Quill, way: Way): Promise<void> {
  await commitComposition(quill)
  const isFocused = quill.hasFocus()
  quill.history[way]()
  if (!isFocused) quill.blur()
}

export const undoButton: EditButton = {
  id: 'undo',
  icon: ArrowArcLeftIcon,
  label: () => S.undo,
  useLook: ({ editor }) => ({ isIdle: useIsOver(editor.quill, 'undo') }),
  onTap: ({ editor }) => step(editor.quill, 'undo'),
}

export const redoButton: EditButton = {
  id: 'redo',
  icon: ArrowArcRightIcon,
  label: () => S.editorRedo,
  useLook: ({ editor }) => ({ isIdle: useIsOver(editor.quill, 'redo') }),
  onTap: ({ editor }) => step(editor.quill, 'redo'),
}
