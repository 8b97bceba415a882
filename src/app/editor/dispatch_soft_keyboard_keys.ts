import type Quill from 'quill/core'
import { findEmbeds } from './embeds_on_own_line.ts'

/**
 * Soft keyboards send no key names: the browser itself deletes words and breaks lines, which loses or doubles embeds beside
 * them. This sends the matching key event instead, so that the handlers for keys run.
 */
export function dispatchSoftKeyboardKeys(quill: Quill): void {
  quill.root.addEventListener('beforeinput', (event) => {
    const { inputType, data } = event
    if (quill.composition.isComposing && inputType === 'insertParagraph' && !event.isComposing) {
      // Some keyboards break the line without ending the composition first, and all text typed afterwards would be lost. So
      // this ends the composition before the line break.
      event.preventDefault()
      quill.root.dispatchEvent(new CompositionEvent('compositionend'))
      queueMicrotask(() => quill.root.dispatchEvent(keyDown('Enter')))
      return
    }
    if (quill.composition.isComposing || !event.cancelable || event.defaultPrevented) return
    const range = quill.getSelection()
    if (!range) return
    if (inputType === 'insertText' && data?.includes('\n')) {
      event.preventDefault()
      quill.clipboard.onPaste(range, { text: data })
      return
    }
    const key = keyOf(inputType)
    if (!key) return
    const [line, offset] = quill.getLine(range.index)
    const isInsideText =
      line !== null && findEmbeds(line).length === 0 && offset > 0 && offset < line.length() - 1
    if (/Word|Line/.test(inputType) && key !== 'Enter' && isInsideText) return
    if (!quill.root.dispatchEvent(keyDown(key))) event.preventDefault()
  })
}

const keyDown = (key: string) => new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })

function keyOf(inputType: string): string | undefined {
  if (inputType === 'insertParagraph' || inputType === 'insertLineBreak') return 'Enter'
  if (!inputType.startsWith('delete')) return undefined
  return inputType.endsWith('Forward') ? 'Delete' : 'Backspace'
}
