import { tapTolerance } from '#app/layers/taps.ts'
import { type Point, trackMouse, trackTouch } from '#app/layers/track_pointer.ts'

/** When the finger lets go so far from where it went down, the card is put away. */
const far = 50
/** In degrees, when a card is carried as far as it is wide. */
const tilt = 15
/** The next card has come up when the one before is so far away. */
const arrival = 250

export interface DragOffset {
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
  /** How far the finger had gone when it took hold: the card doesn't jump to it. */
  readonly slack: DragOffset
}

/** What lies on a deck at this moment, and how a card leaves it. */
interface Hand<Item> {
  readonly top: Item | undefined
  readonly next: Item | undefined
  readonly send: (item: Item, way: DragOffset) => void
}

/** Lets a finger carry the card on top of a deck: far enough, it is sent away; else it goes back to its place. */
export function dragTopCard<Item extends { readonly id: string }>(
  surface: HTMLElement,
  hand: () => Hand<Item>,
  signal: AbortSignal,
): void {
  let start: (Point & { readonly target: Element }) | undefined
  let held: Held<Item> | undefined
  let way: DragOffset = { x: 0, y: 0 }
  /** Only moves what is painted already: a phone does that sixty times a second. */
  const show = ({ card, below, width, sign, slack }: Held<Item>) => {
    const at = { x: way.x - slack.x, y: way.y - slack.y }
    card.style.transform = dragTransform(at, width, sign)
    if (below) below.style.transform = poseBelow(Math.min(1, Math.hypot(at.x, at.y) / arrival))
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
        if (Math.hypot(moved.x, moved.y) < tapTolerance) return false
        const { top: item, next } = hand()
        const card = item && cardIn(surface, item.id)
        if (!card || scrolls(start.target, card, moved)) {
          start = undefined
          return false
        }
        const { top, width, height } = card.getBoundingClientRect()
        // Held below its middle it leans the other way.
        const sign = start.y > top + height / 2 ? -1 : 1
        held = { item, card, below: next && cardIn(surface, next.id), width, sign, slack: moved }
        for (const each of [card, held.below]) each?.toggleAttribute('data-held', true)
      }
      way = moved
      show(held)
      return true
    },
    onUp() {
      if (held) {
        const isAway = Math.max(Math.abs(way.x), Math.abs(way.y)) > far
        letGo(held, !isAway)
        if (isAway) hand().send(held.item, way)
      }
      start = undefined
      held = undefined
      way = { x: 0, y: 0 }
    },
  }
  trackTouch(surface, press, signal)
  trackMouse(surface, press, signal)
}

/** A little smaller and lower than the card on top; at 1 it has come up. */
const poseBelow = (near: number) => `translateY(${(1 - near) * 25}px) scale(${0.9 + near * 0.1})`

export const cardIn = (deck: Element | null, id: string) =>
  deck?.querySelector<HTMLElement>(`[data-card="${CSS.escape(id)}"]`)

export function dragTransform({ x, y }: DragOffset, width: number, sign: number): string {
  const lean = Math.max(-tilt, Math.min(tilt, (tilt * x) / width))
  return `translate(${x}px, ${y}px) rotate(${sign * lean}deg)`
}

/** Whether something on the card can still be scrolled that way. */
function scrolls(target: Element, card: Element, { x, y }: DragOffset): boolean {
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
