import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { prefersReducedMotion } from '#app/layers/slide.ts'
import { S } from '#common/texts/s.ts'
import { type DragOffset, dragTopCard, dragTransform, findCard } from './drag_top_card.ts'
import styles from './swipe_deck.module.css'

interface Props<Item> {
  /** The items that are shown as cards. If this list changes, cards that the user has dismissed don't return. */
  readonly items: readonly Item[]
  /** Shown when all cards have been dismissed. */
  readonly nothing: ReactNode
  readonly className?: string | undefined
  readonly children: (item: Item) => ReactNode
}

/** A stack of cards. The user swipes the top one away in any direction, and the next one takes its place. */
export function SwipeDeck<Item extends { readonly id: string }>(props: Props<Item>) {
  const { items, nothing, className = '', children } = props
  const deck = useRef<HTMLDivElement>(null)
  const [dismissedIds, setDismissedIds] = useState<ReadonlySet<string>>(new Set())
  /** Dismissed cards that are still flying away. */
  const [leaving, setLeaving] = useState<readonly Item[]>([])
  const remaining = items.filter(({ id }) => !dismissedIds.has(id))
  const [top, next] = remaining

  const dismiss = (item: Item, offset: DragOffset) => {
    setDismissedIds((before) => new Set([...before, item.id]))
    const card = findCard(deck.current, item.id)
    if (!card || prefersReducedMotion()) return
    setLeaving((before) => [...before, item])
    const { offsetWidth: width, offsetHeight: height } = card
    const scale = Math.max(width, height) / Math.max(1, Math.hypot(offset.x, offset.y))
    const target = { x: offset.x * scale * 1.3, y: offset.y * scale * 1.3 }
    const animation = card.animate([{ transform: dragTransform(target, width, 1) }], {
      duration: 200,
      easing: 'ease-out',
      fill: 'forwards',
    })
    const end = () => setLeaving((before) => before.filter((other) => other !== item))
    animation.finished.then(end, end)
  }

  /** Current cards for the event listeners, which are added only once. */
  const state = useRef({ top, next, dismiss })
  useEffect(() => {
    state.current = { top, next, dismiss }
  })

  useEffect(() => {
    const surface = deck.current
    if (!surface) return
    const done = new AbortController()
    dragTopCard(surface, () => state.current, done.signal)
    return () => done.abort()
  }, [])

  const cards = [...remaining.slice(0, 2).toReversed(), ...leaving]
  return (
    <div className={`${styles.deck} ${className}`}>
      <div ref={deck} className={styles.cards}>
        {top ? null : nothing}
        {cards.map((item) => (
          <div
            key={item.id}
            className={styles.card}
            data-card={item.id}
            data-top={item === top || undefined}
            data-next={item === next || undefined}
            inert={item !== top}
          >
            {children(item)}
          </div>
        ))}
      </div>
      {top && (
        <button
          type="button"
          className={styles.nextButton}
          aria-label={S.nextMemory}
          onClick={() => dismiss(top, { x: 1, y: 0 })}
        >
          <CaretRightIcon size={20} weight="bold" />
        </button>
      )}
    </div>
  )
}
