import { type ReadonlySignal, signal } from '@preact/signals-core'

interface Toast {
  readonly text: string
  readonly visible: boolean
}

const minShowTime = 2000
/** Reading time in ms per byte. A Chinese character has three bytes, and takes about as long to read as three Latin letters. */
const readTimePerByte = 45
const maxShowTime = 8000
const shown = signal<Toast>({ text: '', visible: false })
let hideTimer: ReturnType<typeof setTimeout> | undefined

/** The current toast. Its text stays while it fades out. */
export const toast: ReadonlySignal<Toast> = shown

export const ToastHelper = {
  /** Shows a text. It replaces one that is still shown. */
  showToast(text: string): void {
    if (text === '') return
    shown.value = { text, visible: true }
    clearTimeout(hideTimer)
    hideTimer = setTimeout(() => {
      shown.value = { text, visible: false }
    }, showTimeOf(text))
  },
}

/** Returns how long a text is shown, in ms. Some texts say how to solve a problem, and take longer to read. */
function showTimeOf(text: string): number {
  const readTime = new TextEncoder().encode(text).length * readTimePerByte
  return Math.min(Math.max(minShowTime, readTime), maxShowTime)
}
