import type Delta from 'quill-delta'
import { useEffect, useLayoutEffect, useRef } from 'react'
import styles from './base_quill_editor.module.css'
import { cursorOf } from './cursor.ts'
import { EmbedViews } from './embed_views.tsx'
import text from './entry_text.module.css'
import { kerningFor } from './kerning_for.ts'
import type { QuillControllerContainer } from './quill_controller_container.ts'

interface Props {
  readonly container: QuillControllerContainer
  /** Stands in an empty document, and is the name of the field. */
  readonly placeholder: string
}

/** The surface on which a body is written. It grows with its text; the page around it scrolls. */
export function BaseQuillEditor({ container, placeholder }: Props) {
  const place = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    place.current?.append(container.element)
    return () => container.element.remove()
  }, [container])
  useLayoutEffect(() => {
    const { quill } = container
    const setLetters = () => {
      if (place.current) place.current.style.fontKerning = kerningFor(quill.getText()) ?? ''
    }
    const look = ({ ops }: Delta) => {
      // Typing isn't held up by a look at all that stands there.
      if (ops.some(({ insert }) => typeof insert === 'string' && insert.length > 500)) setLetters()
    }
    setLetters()
    quill.on('text-change', look)
    return () => void quill.off('text-change', look)
  }, [container])
  // The phone's keyboard takes half of the page, often the half with the cursor. It stays there unless somebody reads elsewhere.
  useEffect(() => {
    const page = place.current?.parentElement
    if (!page) return
    const { quill } = container
    let height = Number.POSITIVE_INFINITY
    const observer = new ResizeObserver(() => {
      const { top } = page.getBoundingClientRect()
      const cursor = quill.selection.getBounds(cursorOf(quill).index)
      const wasInSight = cursor !== null && cursor.bottom > top && cursor.top < top + height
      height = page.clientHeight
      if (wasInSight && quill.hasFocus()) quill.scrollSelectionIntoView()
    })
    observer.observe(page)
    return () => observer.disconnect()
  }, [container])
  useLayoutEffect(() => {
    const { root } = container.quill
    root.dataset.placeholder = placeholder
    root.role = 'textbox'
    root.ariaMultiLine = 'true'
    root.ariaLabel = placeholder
  }, [container, placeholder])
  return (
    <div ref={place} className={`${styles.editor} ${text.text}`}>
      <EmbedViews container={container} />
    </div>
  )
}
