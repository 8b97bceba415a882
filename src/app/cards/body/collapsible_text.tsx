import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import { type ReactNode, useRef } from 'react'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { S } from '#common/texts/s.ts'
import styles from './collapsible_text.module.css'
import { expandedDiaryViewModelProvider } from './expanded_diary_view_model.ts'

interface Props {
  readonly id: string
  /** Text with formats is cut off at a fixed height, other text after three lines. */
  readonly hasFormats: boolean
  readonly children: ReactNode
}

/** The beginning of a long entry on a short card, with a button that shows the rest. */
export function CollapsibleText({ id, hasFormats, children }: Props) {
  const text = useRef<HTMLDivElement>(null)
  const expanded = useNotifier(expandedDiaryViewModelProvider)
  const isExpanded = useWatch(expandedDiaryViewModelProvider, (ids) => ids.has(id))
  const toggle = () => {
    if (!isExpanded) return expanded.addDiary(id)
    expanded.removeDiary(id)
    // Scrolls the collapsed text back into view. While it was expanded, the user may have scrolled past its beginning.
    requestAnimationFrame(() => text.current?.scrollIntoView({ block: 'nearest', behavior: 'smooth' }))
  }
  return (
    <div className={styles.fold} ref={text}>
      <div className={hasFormats ? styles.formatted : styles.plain} data-expanded={isExpanded}>
        {children}
      </div>
      <button type="button" className={styles.chip} aria-expanded={isExpanded} onClick={toggle}>
        {isExpanded ? S.collapse : S.expand}
        <CaretDownIcon size={14} weight="bold" />
      </button>
    </div>
  )
}
