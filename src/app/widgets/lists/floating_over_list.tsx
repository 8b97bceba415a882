import { type PointerEvent, type ReactNode, type RefObject, useEffect, useRef } from 'react'
import { tapTolerance } from '#app/layers/double_taps.ts'
import styles from './virtual_list.module.css'

interface Props {
  readonly scroller: RefObject<HTMLElement | null>
  readonly children: ReactNode
}

/** Time in ms after the last scroll event for which a list counts as moving. */
const movingTime = 60
/** Time in ms that the browser has for turning a tap into a click. After that, `FloatingOverList` itself clicks the button. */
const clickDelay = 80
/** Longest duration of a tap in ms. A longer touch isn't a tap. */
const maxTapTime = 400

/**
 * Content that stays in place over a list, such as buttons. It is part of the scrolling element, so that a swipe that begins on
 * it scrolls the list. While a list moves, browsers only stop it when the user taps a button. Here the button is clicked as
 * well.
 */
export function FloatingOverList({ scroller, children }: Props) {
  const lastScroll = useRef(0)
  const press = useRef<{ button: HTMLElement; time: number; x: number; y: number }>(undefined)
  const clickTimer = useRef<number>(undefined)
  useEffect(() => {
    const element = scroller.current
    const onScroll = ({ timeStamp }: Event) => {
      lastScroll.current = timeStamp
    }
    element?.addEventListener('scroll', onScroll, { passive: true })
    return () => {
      element?.removeEventListener('scroll', onScroll)
      clearTimeout(clickTimer.current)
    }
  }, [scroller])

  const onPointerDown = ({ target, pointerType, timeStamp: time, clientX: x, clientY: y }: PointerEvent) => {
    const button = target instanceof Element && target.closest('button')
    const isMoving = time - lastScroll.current < movingTime
    press.current = button && isMoving && pointerType === 'touch' ? { button, time, x, y } : undefined
  }
  const onPointerUp = ({ timeStamp, clientX, clientY }: PointerEvent) => {
    if (!press.current) return
    const { button, time, x, y } = press.current
    const isTap = timeStamp - time < maxTapTime && Math.hypot(clientX - x, clientY - y) <= tapTolerance
    if (isTap) clickTimer.current = window.setTimeout(() => button.click(), clickDelay)
  }
  return (
    <div
      className={styles.floating}
      data-floating-over
      onPointerDown={onPointerDown}
      onPointerUp={onPointerUp}
      onClickCapture={() => clearTimeout(clickTimer.current)}
    >
      {children}
    </div>
  )
}
