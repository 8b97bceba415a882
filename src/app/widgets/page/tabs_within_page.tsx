import { type KeyboardEvent, useEffect, useRef } from 'react'
import styles from './tabs_within_page.module.css'

interface Props {
  readonly tabs: readonly string[]
  readonly selected: number
  readonly onSelect: (tab: number) => void
}

/** The tabs of a page, in a row that can scroll sideways. It scrolls by itself to the selected tab. */
export function VomoTabBar({ tabs, selected, onSelect }: Props) {
  const bar = useRef<HTMLDivElement>(null)
  const tabAt = (index: number) => bar.current?.children[index] as HTMLElement | undefined
  const isShown = useRef(false)
  useEffect(() => {
    const behavior = isShown.current ? 'smooth' : 'instant'
    bar.current?.children[selected]?.scrollIntoView({ behavior, block: 'nearest', inline: 'center' })
    isShown.current = true
  }, [selected])

  const onKeyDown = ({ key }: KeyboardEvent) => {
    const next = selected + (key === 'ArrowRight' ? 1 : key === 'ArrowLeft' ? -1 : 0)
    if (next === selected || next < 0 || next >= tabs.length) return
    onSelect(next)
    tabAt(next)?.focus()
  }
  return (
    <div ref={bar} className={styles.tabs} role="tablist">
      {tabs.map((text, index) => (
        <button
          key={text}
          type="button"
          role="tab"
          aria-selected={index === selected}
          tabIndex={index === selected ? 0 : -1}
          className={styles.tab}
          data-text={text}
          onClick={() => onSelect(index)}
          onKeyDown={onKeyDown}
        >
          {text}
        </button>
      ))}
    </div>
  )
}
