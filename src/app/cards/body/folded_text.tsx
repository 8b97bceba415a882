import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import { type ReactNode, useRef } from 'react'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { S } from '#common/texts/s.ts'
import { expandedDiaryViewModelProvider } from './expanded_diary_view_model.ts'
import styles from './folded_text.module.css'

interface Props {
  readonly id: string
  /** Text alone is cut after three lines, anything else at a height. */
  readonly hasFormats: boolean
  readonly children: ReactNode
}

/** A long entry on a short card: its beginning, and the way to the rest. */
export function FoldedText({ id, hasFormats, children }: Props) {
  const text = useRef<HTMLDivElement>(null)
  const expanded = useNotifier(expandedDiaryViewModelProvider)
  const isExpanded = useWatch(expandedDiaryViewModelProvider, (ids) => ids.has(id))
  const toggle = () => {
    if (!isExpanded) return expanded.addDiary(id)
    expanded.removeDiary(id)
    // Its beginning may lie above what the page shows.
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
