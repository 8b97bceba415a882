import type Delta from 'quill-delta'
import { useEffect, useLayoutEffect, useRef } from 'react'
import styles from './base_quill_editor.module.css'
import { cursorOf } from './cursor.ts'
import type { QuillControllerContainer } from './editor_with_body.ts'
import { EmbedViews } from './embed_views.tsx'
import text from './entry_text.module.css'
import { fontKerningForLongWords } from './performance/font_kerning_for_long_words.ts'

interface Props {
  readonly container: QuillControllerContainer
  /** Hint that is shown while the document is empty. It is also the field's accessible name. */
  readonly placeholder: string
}

/** The text field in which an entry is written. It grows with its text, and the page around it scrolls. */
export function BaseQuillEditor({ container, placeholder }: Props) {
  const host = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    host.current?.append(container.element)
    return () => container.element.remove()
  }, [container])
  useLayoutEffect(() => {
    const { quill } = container
    const updateKerning = () => {
      if (host.current) host.current.style.fontKerning = fontKerningForLongWords(quill.getText()) ?? ''
    }
    const onTextChange = ({ ops }: Delta) => {
      // Checks for long words only after long insertions: reading the whole text after each letter would slow down typing.
      if (ops.some(({ insert }) => typeof insert === 'string' && insert.length > 500)) updateKerning()
    }
    updateKerning()
    quill.on('text-change', onTextChange)
    return () => void quill.off('text-change', onTextChange)
  }, [container])
  // When the phone's keyboard opens, it takes half of the page, often the half with the cursor. This scrolls the cursor back
  // into view, unless it was scrolled out of view before.
  useEffect(() => {
    const page = host.current?.parentElement
    if (!page) return
    const { quill } = container
    let height = Number.POSITIVE_INFINITY
    const observer = new ResizeObserver(() => {
      const { top } = page.getBoundingClientRect()
      const cursor = quill.selection.getBounds(cursorOf(quill).index)
      const wasVisible = cursor !== null && cursor.bottom > top && cursor.top < top + height
      height = page.clientHeight
      if (wasVisible && quill.hasFocus()) quill.scrollSelectionIntoView()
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
    <div ref={host} className={`${styles.editor} ${text.text}`}>
      <EmbedViews container={container} />
    </div>
  )
}
