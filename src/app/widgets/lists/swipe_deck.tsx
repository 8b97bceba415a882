import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { prefersReducedMotion } from '#app/layers/slide.ts'
import { S } from '#common/texts/s.ts'
import { cardIn, type DragOffset, dragTopCard, dragTransform } from './drag_top_card.ts'
import styles from './swipe_deck.module.css'

interface Props<Item> {
  /** What is put away stays away, whatever comes or goes among the others. */
  readonly items: readonly Item[]
  /** Stands there when all cards are put away. */
  readonly nothing: ReactNode
  readonly className?: string | undefined
  readonly children: (item: Item) => ReactNode
}

/** Cards of which one lies on top: a finger puts it away in any direction, and the next one comes up to meet the hand. */
export function SwipeDeck<Item extends { readonly id: string }>(props: Props<Item>) {
  const { items, nothing, className = '', children } = props
  const deck = useRef<HTMLDivElement>(null)
  const [away, putAway] = useState<ReadonlySet<string>>(new Set())
  /** On their way out. */
  const [leaving, setLeaving] = useState<readonly Item[]>([])
  const left = items.filter(({ id }) => !away.has(id))
  const [top, next] = left

  const send = (item: Item, way: DragOffset) => {
    putAway((before) => new Set([...before, item.id]))
    const card = cardIn(deck.current, item.id)
    if (!card || prefersReducedMotion()) return
    setLeaving((before) => [...before, item])
    const { offsetWidth: width, offsetHeight: height } = card
    const share = Math.max(width, height) / Math.max(1, Math.hypot(way.x, way.y))
    const target = { x: way.x * share * 1.3, y: way.y * share * 1.3 }
    const flight = card.animate([{ transform: dragTransform(target, width, 1) }], {
      duration: 200,
      easing: 'ease-out',
      fill: 'forwards',
    })
    const end = () => setLeaving((before) => before.filter((other) => other !== item))
    flight.finished.then(end, end)
  }

  /** What the finger does now, for listeners that stay while the cards change. */
  const hand = useRef({ top, next, send })
  useEffect(() => {
    hand.current = { top, next, send }
  })

  useEffect(() => {
    const surface = deck.current
    if (!surface) return
    const done = new AbortController()
    dragTopCard(surface, () => hand.current, done.signal)
    return () => done.abort()
  }, [])

  const cards = [...left.slice(0, 2).toReversed(), ...leaving]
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
          className={styles.on}
          aria-label={S.nextMemory}
          onClick={() => send(top, { x: 1, y: 0 })}
        >
          <CaretRightIcon size={20} weight="bold" />
        </button>
      )}
    </div>
  )
}
