import { useRef } from 'react'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import type { EditDialogProps } from '#app/navigation/dialogs.ts'
import { useConfirmDiscard } from './confirm_discard.ts'
import { SubmitField } from './submit_field.tsx'

/** A sheet with a single text field above the phone's keyboard. Its result is the text without spaces at the ends. */
export function EditDialog({ validate, ...row }: EditDialogProps) {
  const field = useRef<HTMLTextAreaElement>(null)
  const submit = () => {
    const text = field.current?.value.trim() ?? ''
    const problem = validate?.(text)
    if (problem) ToastHelper.showToast(problem)
    else layers.pop(text)
  }
  useConfirmDiscard(() => field.current?.value !== row.text)
  return <SubmitField ref={field} onSubmit={submit} {...row} />
}
