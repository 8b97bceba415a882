import type Quill from 'quill/core'

/** Height in px of the strips at an embed's top and bottom where a tap sets the cursor before or behind the embed. */
const upperEdge = 14
const lowerEdge = 8

/** A tap on an embed doesn't focus the editor, so no keyboard opens. Near its top or bottom edge it sets the cursor. */
export function embedEdgeTapSetsCursor(quill: Quill): void {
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
