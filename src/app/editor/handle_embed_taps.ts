import type Quill from 'quill/core'

/** How far into an embed a tap still means the place before or behind it. */
const upperEdge = 14
const lowerEdge = 8

/** A tap on an embed belongs to the embed and raises no keyboard. On its edge it means the place between two lines. */
export function handleEmbedTaps(quill: Quill): void {
  const embedAt = ({ target }: Event) =>
    (target as Element).closest<HTMLElement>('.diary-embed > [contenteditable=false]')
  quill.root.addEventListener('mousedown', (event) => {
    if (embedAt(event)) event.preventDefault()
  })
  quill.root.addEventListener(
    'click',
    (event) => {
      const embed = embedAt(event)
      const card = embed?.parentNode && quill.scroll.find(embed.parentNode)
      if (!embed || !card || !quill.isEnabled()) return
      const { top, bottom } = embed.getBoundingClientRect()
      const isBefore = event.clientY < top + upperEdge
      if (!isBefore && event.clientY <= bottom - lowerEdge) return
      event.stopPropagation()
      quill.setSelection(quill.getIndex(card) + (isBefore ? 0 : 1), 0, 'user')
    },
    true,
  )
}
