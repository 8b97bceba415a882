import { tapTolerance } from '#app/layers/double_taps.ts'
import { type Point, trackMouse, trackTouch } from '#app/layers/track_pointer.ts'

/** Distance in px that the user must drag the top card of a stack to dismiss it. */
const dismissDistance = 50
/** Rotation in degrees of a card that the user has dragged by the card's own width. */
const maxRotation = 15
/** Distance in px that the top card must be dragged until the next one has reached its full size. */
const growDistance = 250

export interface DragOffset {
  readonly x: number
  readonly y: number
}

interface Drag<Item> {
  readonly item: Item
  readonly card: HTMLElement
  /** The card below the top one. It grows while the user drags the top one away. */
  readonly next: HTMLElement | null | undefined
  readonly width: number
  readonly sign: number
  /** How far the finger had moved when the drag began. It is subtracted, so that the card doesn't jump to the finger. */
  readonly startOffset: DragOffset
}

/** The two upper cards of a stack, and a function that dismisses one. */
interface DeckState<Item> {
  readonly top: Item | undefined
  readonly next: Item | undefined
  readonly dismiss: (item: Item, offset: DragOffset) => void
}

/**
 * Lets the user drag the top card of a stack. A card that is released far enough away is dismissed, otherwise it moves back.
 */
export function dragTopCard<Item extends { readonly id: string }>(
  surface: HTMLElement,
  getState: () => DeckState<Item>,
  signal: AbortSignal,
): void {
  let start: (Point & { readonly target: Element }) | undefined
  let drag: Drag<Item> | undefined
  let offset: DragOffset = { x: 0, y: 0 }
  /** Moves the dragged card and the next one. Changes only `transform`, because a phone calls this 60 times a second. */
  const updateTransforms = ({ card, next, width, sign, startOffset }: Drag<Item>) => {
    const at = { x: offset.x - startOffset.x, y: offset.y - startOffset.y }
    card.style.transform = dragTransform(at, width, sign)
    if (next) next.style.transform = nextCardTransform(Math.min(1, Math.hypot(at.x, at.y) / growDistance))
  }
  const endDrag = ({ card, next }: Drag<Item>, returns: boolean) => {
    if (returns) card.style.transform = ''
    if (next) next.style.transform = ''
    for (const each of [card, next]) each?.toggleAttribute('data-held', false)
  }
  const press = {
    onDown(point: Point, target: EventTarget | null) {
      start = target instanceof Element && target.closest('[data-top]') ? { ...point, target } : undefined
      return start !== undefined
    },
    onMove(point: Point) {
      if (!start) return false
      const moved = { x: point.x - start.x, y: point.y - start.y }
      if (!drag) {
        if (Math.hypot(moved.x, moved.y) < tapTolerance) return false
        const { top: item, next } = getState()
        const card = item && findCard(surface, item.id)
        if (!card || canScroll(start.target, card, moved)) {
          start = undefined
          return false
        }
        const { top, width, height } = card.getBoundingClientRect()
        // If the finger holds the card below its middle, the card rotates the other way.
        const sign = start.y > top + height / 2 ? -1 : 1
        drag = { item, card, next: next && findCard(surface, next.id), width, sign, startOffset: moved }
        for (const each of [card, drag.next]) each?.toggleAttribute('data-held', true)
      }
      offset = moved
      updateTransforms(drag)
      return true
    },
    onUp() {
      if (drag) {
        const isDismissed = Math.max(Math.abs(offset.x), Math.abs(offset.y)) > dismissDistance
        endDrag(drag, !isDismissed)
        if (isDismissed) getState().dismiss(drag.item, offset)
      }
      start = undefined
      drag = undefined
      offset = { x: 0, y: 0 }
    },
  }
  trackTouch(surface, press, signal)
  trackMouse(surface, press, signal)
}

/**
 * Returns the CSS `transform` of the card below the top one. At `progress` 0 it is slightly smaller and lower, at 1 it is in
 * the place of the top card.
 */
const nextCardTransform = (progress: number) =>
  `translateY(${(1 - progress) * 25}px) scale(${0.9 + progress * 0.1})`

export const findCard = (deck: Element | null, id: string) =>
  deck?.querySelector<HTMLElement>(`[data-card="${CSS.escape(id)}"]`)

export function dragTransform({ x, y }: DragOffset, width: number, sign: number): string {
  const rotation = Math.max(-maxRotation, Math.min(maxRotation, (maxRotation * x) / width))
  return `translate(${x}px, ${y}px) rotate(${sign * rotation}deg)`
}

/** Whether an element on the card can still scroll in the direction of the movement. */
function canScroll(target: Element, card: Element, { x, y }: DragOffset): boolean {
  const isHorizontal = Math.abs(x) > Math.abs(y)
  for (let part: Element | null = target; part && part !== card; part = part.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(part)
    if (!/auto|scroll/.test(isHorizontal ? overflowX : overflowY)) continue
    const [position, end, distance] = isHorizontal
      ? [part.scrollLeft, part.scrollWidth - part.clientWidth, x]
      : [part.scrollTop, part.scrollHeight - part.clientHeight, y]
    if (distance < 0 ? end - position >= 1 : position >= 1) return true
  }
  return false
}
