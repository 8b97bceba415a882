import { type ReadonlySignal, signal } from '@preact/signals-core'

interface Toast {
  readonly text: string
  readonly visible: boolean
}

const showTime = 2000
/** For each byte: a Chinese letter has three of them, and takes about as long to read as three Latin ones. */
const readTime = 45
const longest = 8000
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
    }, timeFor(text))
  },
}

/** How long a message stays. Some tell a person what to do about a fault, and nobody reads that at a glance. */
function timeFor(text: string): number {
  const reading = new TextEncoder().encode(text).length * readTime
  return Math.min(Math.max(showTime, reading), longest)
}
