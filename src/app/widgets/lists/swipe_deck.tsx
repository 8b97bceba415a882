import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { followMouse, followTouch, type Point } from '#app/layers/press.ts'
import { wantsLessMotion } from '#app/layers/slide.ts'
import { unsteadiness } from '#app/layers/taps.ts'
import { S } from '#common/texts/s.ts'
import styles from './swipe_deck.module.css'

interface Props<Item> {
  /** What is put away stays away, whatever comes or goes among the others. */
  readonly items: readonly Item[]
  /** Stands there when all cards are put away. */
  readonly nothing: ReactNode
  readonly className?: string | undefined
  readonly children: (item: Item) => ReactNode
}

/** A card that was carried so far is put away when the finger lets go. */
const far = 50
/** In degrees, when a card is carried as far as it is wide. */
const tilt = 15
/** The next card has come up when the one before is so far away. */
const arrival = 250

interface Way {
  readonly x: number
  readonly y: number
}

interface Held<Item> {
  readonly item: Item
  readonly card: HTMLElement
  /** The one that comes up. */
  readonly below: HTMLElement | null | undefined
  readonly width: number
  readonly sign: number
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

  const send = (item: Item, way: Way) => {
    putAway((before) => new Set([...before, item.id]))
    const card = cardIn(deck.current, item.id)
    if (!card || wantsLessMotion()) return
    setLeaving((before) => [...before, item])
    const { offsetWidth: width, offsetHeight: height } = card
    const share = Math.max(width, height) / Math.max(1, Math.hypot(way.x, way.y))
    const target = { x: way.x * share * 1.3, y: way.y * share * 1.3 }
    const flight = card.animate([{ transform: placeAt(target, width, 1) }], {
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
    let start: (Point & { readonly target: Element }) | undefined
    let held: Held<Item> | undefined
    let way: Way = { x: 0, y: 0 }
    /** Only moves what is painted already: a phone does that sixty times a second. */
    const show = ({ card, below, width, sign }: Held<Item>) => {
      card.style.transform = placeAt(way, width, sign)
      if (below) below.style.transform = poseBelow(Math.min(1, Math.hypot(way.x, way.y) / arrival))
    }
    const letGo = ({ card, below }: Held<Item>, isBack: boolean) => {
      if (isBack) card.style.transform = ''
      if (below) below.style.transform = ''
      for (const each of [card, below]) each?.toggleAttribute('data-held', false)
    }
    const press = {
      onDown(point: Point, target: EventTarget | null) {
        start = target instanceof Element && target.closest('[data-top]') ? { ...point, target } : undefined
        return start !== undefined
      },
      onMove(point: Point) {
        if (!start) return false
        const moved = { x: point.x - start.x, y: point.y - start.y }
        if (!held) {
          if (Math.hypot(moved.x, moved.y) < unsteadiness) return false
          const { top: item, next } = hand.current
          const card = item && cardIn(surface, item.id)
          if (!card || scrolls(start.target, card, moved)) {
            start = undefined
            return false
          }
          const { top, width, height } = card.getBoundingClientRect()
          // Held below its middle it leans the other way.
          const sign = start.y > top + height / 2 ? -1 : 1
          held = { item, card, below: next && cardIn(surface, next.id), width, sign }
          for (const each of [card, held.below]) each?.toggleAttribute('data-held', true)
          // From here on, so that the card doesn't jump to the finger.
          start = { ...start, ...point }
          return true
        }
        way = moved
        show(held)
        return true
      },
      onUp() {
        if (held) {
          const isAway = Math.max(Math.abs(way.x), Math.abs(way.y)) > far
          letGo(held, !isAway)
          if (isAway) hand.current.send(held.item, way)
        }
        start = undefined
        held = undefined
        way = { x: 0, y: 0 }
      },
    }
    const done = new AbortController()
    followTouch(surface, press, done.signal)
    followMouse(surface, press, done.signal)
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

/** A little smaller and lower than the card on top; at 1 it has come up. */
const poseBelow = (near: number) => `translateY(${(1 - near) * 25}px) scale(${0.9 + near * 0.1})`

const cardIn = (deck: Element | null, id: string) =>
  deck?.querySelector<HTMLElement>(`[data-card="${CSS.escape(id)}"]`)

function placeAt({ x, y }: Way, width: number, sign: number): string {
  const lean = Math.max(-tilt, Math.min(tilt, (tilt * x) / width))
  return `translate(${x}px, ${y}px) rotate(${sign * lean}deg)`
}

/** Whether something on the card can still be scrolled that way. */
function scrolls(target: Element, card: Element, { x, y }: Way): boolean {
  const isLevel = Math.abs(x) > Math.abs(y)
  for (let part: Element | null = target; part && part !== card; part = part.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(part)
    if (!/auto|scroll/.test(isLevel ? overflowX : overflowY)) continue
    const [at, room, way] = isLevel
      ? [part.scrollLeft, part.scrollWidth - part.clientWidth, x]
      : [part.scrollTop, part.scrollHeight - part.clientHeight, y]
    if (way < 0 ? room - at >= 1 : at >= 1) return true
  }
  return false
}
