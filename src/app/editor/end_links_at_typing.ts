import type Quill from 'quill/core'

/**
 * Text that is typed directly behind a link doesn't become part of the link. By default Quill would continue the link until the
 * line ends.
 */
export function endLinksAtTyping(quill: Quill): void {
  let waiting: readonly [index: number, length: number] | undefined
  // Waits until Quill has finished the change, and until no composition is running.
  const soon = () =>
    queueMicrotask(() => {
      if (!waiting || quill.composition.isComposing) return
      const [index, length] = waiting
      waiting = undefined
      quill.formatText(index, length, { link: null }, 'user')
    })
  quill.on('text-change', ({ ops }, _, source) => {
    const [first, second] = ops
    const index = Number(first?.retain ?? 0)
    const written = second?.insert
    const link = second?.attributes?.link
    // A third operation deletes text: a word within the link was corrected.
    if (source !== 'user' || ops.length !== 2 || typeof written !== 'string' || link === undefined) return
    const isOfLink = (at: number) => quill.getFormat(at, 1).link === link
    if (!isOfLink(index - 1) || isOfLink(index + written.length)) return
    waiting = [index, written.length]
    soon()
  })
  quill.emitter.on('composition-end', soon)
}
