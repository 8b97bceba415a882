import type Quill from 'quill/core'

/** What is written behind the end of a link isn't a part of it, as the editor would have it until the next line. */
export function endLinksAtTyping(quill: Quill): void {
  let waiting: readonly [index: number, length: number] | undefined
  // Only when the editor is through with the change, and never within a composition.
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
    // A correction within the link has taken away another word.
    if (source !== 'user' || ops.length !== 2 || typeof written !== 'string' || link === undefined) return
    const isOfLink = (at: number) => quill.getFormat(at, 1).link === link
    if (!isOfLink(index - 1) || isOfLink(index + written.length)) return
    waiting = [index, written.length]
    soon()
  })
  quill.emitter.on('composition-end', soon)
}
