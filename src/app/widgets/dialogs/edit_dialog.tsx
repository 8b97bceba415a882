import { useRef } from 'react'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import type { EditDialogProps } from '#app/navigation/dialogs.ts'
import { useConfirmDiscard } from './confirm_discard.ts'
import { EditRow } from './edit_row.tsx'

/** One field above the keyboard. It answers the text without the blanks around it. */
export function EditDialog({ complain, ...row }: EditDialogProps) {
  const field = useRef<HTMLTextAreaElement>(null)
  const submit = () => {
    const answer = field.current?.value.trim() ?? ''
    const complaint = complain?.(answer)
    if (complaint) ToastHelper.showToast(complaint)
    else layers.pop(answer)
  }
  useConfirmDiscard(() => field.current?.value !== row.text)
  return <EditRow ref={field} onSubmit={submit} {...row} />
}
