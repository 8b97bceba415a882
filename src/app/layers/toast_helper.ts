import { type ReadonlySignal, signal } from '@preact/signals-core'
import { isLocked } from '#app/bridge/lock.ts'

interface Toast {
  readonly text: string
  readonly visible: boolean
}

const minShowTime = 2000
/**
 * Time in ms per byte of text that a toast stays visible, so that it can be read. A Chinese character has three bytes, and
 * takes about as long to read as three Latin letters.
 */
const readTimePerByte = 45
const maxShowTime = 8000
const shown = signal<Toast>({ text: '', visible: false })
let hideTimer: ReturnType<typeof setTimeout> | undefined
/**
 * Text of the last toast that wasn't shown because the diary was locked. It appears after unlocking, because it may say that a
 * save has failed.
 */
let heldBack = ''

/** The current toast message. Its text stays while the toast fades out. */
export const toast: ReadonlySignal<Toast> = shown

export const ToastHelper = {
  /**
   * Shows a toast message, in place of one that is still shown. While the diary is locked, the message waits until it is
   * unlocked.
   */
  showToast(text: string): void {
    if (text === '') return
    if (isLocked.value) heldBack = text
    else show(text)
  },

  /** Shows a toast message about unlocking, even while the diary is locked. */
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

/** Returns how long a toast stays visible, in ms. A longer text needs more time to be read. */
function showTimeOf(text: string): number {
  const readTime = new TextEncoder().encode(text).length * readTimePerByte
  return Math.min(Math.max(minShowTime, readTime), maxShowTime)
}
