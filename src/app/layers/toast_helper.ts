import { type ReadonlySignal, signal } from '@preact/signals-core'
import { isLocked } from '#app/bridge/lock.ts'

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
/** The last message that the lock has held back. It is shown after unlocking, because it may say that a save has failed. */
let heldBack = ''

/** The current toast. Its text stays while it fades out. */
export const toast: ReadonlySignal<Toast> = shown

export const ToastHelper = {
  /** Shows a text. It replaces one that is still shown. */
  showToast(text: string): void {
    if (text === '') return
    if (isLocked.value) heldBack = text
    else show(text)
  },

  /** Shows a message of the lock itself, also while the diary is locked. */
  showLockMessage: show,
}

function show(text: string): void {
  shown.value = { text, visible: true }
  clearTimeout(hideTimer)
  hideTimer = setTimeout(() => {
    shown.value = { text, visible: false }
  }, showTimeOf(text))
}

isLocked.subscribe((locked) => {
  if (!locked) {
    ToastHelper.showToast(heldBack)
    heldBack = ''
  } else if (shown.value.visible) {
    heldBack = shown.value.text
    shown.value = { text: '', visible: false }
  }
})

/** Returns how long a text is shown, in ms. Some texts say how to solve a problem, and take longer to read. */
function showTimeOf(text: string): number {
  const readTime = new TextEncoder().encode(text).length * readTimePerByte
  return Math.min(Math.max(minShowTime, readTime), maxShowTime)
}
