import { type PointerEvent, type ReactNode, type RefObject, useEffect, useRef } from 'react'
import { tapTolerance } from '#app/layers/taps.ts'
import styles from './virtual_list.module.css'

interface Props {
  readonly scroller: RefObject<HTMLElement | null>
  readonly children: ReactNode
}

/** After the last scrolling a list counts as moving for so long, in milliseconds. */
const momentum = 60
/** So long the browser may take to make a click of a tap. */
const patience = 80
/** What is longer is no tap. */
const longest = 400

/**
 * What lies over a list and stays where it is. It stands in the list, so that a flick which begins on it scrolls as
 * everywhere. A tap that meets the list in motion only stops it, say the browsers; here it means the button all the same.
 */
export function Floating({ scroller, children }: Props) {
  const moved = useRef(0)
  const pressed = useRef<{ button: HTMLElement; time: number; x: number; y: number }>(undefined)
  const clicking = useRef<number>(undefined)
  useEffect(() => {
    const element = scroller.current
    const onScroll = ({ timeStamp }: Event) => {
      moved.current = timeStamp
    }
    element?.addEventListener('scroll', onScroll, { passive: true })
    return () => {
      element?.removeEventListener('scroll', onScroll)
      clearTimeout(clicking.current)
    }
  }, [scroller])

  const press = ({ target, pointerType, timeStamp: time, clientX: x, clientY: y }: PointerEvent) => {
    const button = target instanceof Element && target.closest('button')
    const isMoving = time - moved.current < momentum
    pressed.current = button && isMoving && pointerType === 'touch' ? { button, time, x, y } : undefined
  }
  const lift = ({ timeStamp, clientX, clientY }: PointerEvent) => {
    if (!pressed.current) return
    const { button, time, x, y } = pressed.current
    const isTap = timeStamp - time < longest && Math.hypot(clientX - x, clientY - y) <= tapTolerance
    if (isTap) clicking.current = window.setTimeout(() => button.click(), patience)
  }
  return (
    <div
      className={styles.floating}
      data-floating-over
      onPointerDown={press}
      onPointerUp={lift}
      onClickCapture={() => clearTimeout(clicking.current)}
    >
      {children}
    </div>
  )
}
