import { type ReadonlySignal, signal } from '@preact/signals-core'

interface Toast {
  readonly text: string
  readonly visible: boolean
}

const showTime = 2000
const shown = signal<Toast>({ text: '', visible: false })
let end: ReturnType<typeof setTimeout> | undefined

/** The one toast that there is. Its text stays while it fades away. */
export const toast: ReadonlySignal<Toast> = shown

export const ToastHelper = {
  /** A text that comes while another one shows takes its place. */
  showToast(text: string): void {
    if (text === '') return
    shown.value = { text, visible: true }
    clearTimeout(end)
    end = setTimeout(() => {
      shown.value = { text, visible: false }
    }, showTime)
  },
}
