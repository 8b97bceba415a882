import type Quill from 'quill/core'
import { runAfterComposition } from './ime_composition.ts'

/**
 * Text that is typed directly behind a link doesn't become part of the link. By default Quill would continue the link until the
 * line ends.
 */
export function endLinksAtTyping(quill: Quill): void {
  quill.on('text-change', ({ ops }, _, source) => {
    const [first, second] = ops
    const index = Number(first?.retain ?? 0)
    const typed = second?.insert
    const link = second?.attributes?.link
    // Ignores changes with a third operation. It deletes text, which means that a word within the link was corrected.
    if (source !== 'user' || ops.length !== 2 || typeof typed !== 'string' || link === undefined) return
    const isInLink = (at: number) => quill.getFormat(at, 1).link === link
    if (!isInLink(index - 1) || isInLink(index + typed.length)) return
    runAfterComposition(quill, () => quill.formatText(index, typed.length, { link: null }, 'user'))
  })
}
