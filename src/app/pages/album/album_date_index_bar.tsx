import { type PointerEvent, type RefObject, useEffect, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { clamp } from '#common/numbers/clamp.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './album_date_index_bar.module.css'
import { type AlbumDateIndexData, type AlbumDateIndexGranularity, markAt } from './album_dates.ts'

interface Props extends AlbumDateIndexData {
  readonly scroller: RefObject<HTMLElement | null>
}

const format: Record<AlbumDateIndexGranularity, (date: DayMs) => string> = {
  day: TimeHelper.formatYMD,
  month: TimeHelper.formatYM,
  year: TimeHelper.formatY,
}

const widestSpace = 14
/** So long it stays after the last touch. */
const pause = 2000

/** Marks at the side that lead through the years. They show while the album scrolls, and follow the finger. */
export function AlbumDateIndexBar({ scroller, nodes, granularity }: Props) {
  const bar = useRef<HTMLDivElement>(null)
  const [current, setCurrent] = useState(0)
  const [isShown, show] = useState(false)
  const [isDragging, drag] = useState(false)
  const hiding = useRef<number>(undefined)

  const showAWhile = () => {
    show(true)
    clearTimeout(hiding.current)
    hiding.current = window.setTimeout(show, pause, false)
  }
  const follow = useRef(() => {})
  follow.current = () => {
    if (isDragging) return
    showAWhile()
    setCurrent(markAt(nodes, scroller.current?.scrollTop ?? 0))
  }
  useEffect(() => {
    const element = scroller.current
    const onScroll = () => follow.current()
    element?.addEventListener('scroll', onScroll, { passive: true })
    return () => {
      clearTimeout(hiding.current)
      element?.removeEventListener('scroll', onScroll)
    }
  }, [scroller])

  if (nodes.length < 2) return null
  const shown = Math.min(current, nodes.length - 1)
  const jump = ({ clientY }: PointerEvent) => {
    const { top, height } = (bar.current as HTMLElement).getBoundingClientRect()
    const way = clamp((clientY - top) / height, 0, 1)
    const index = Math.round(way * (nodes.length - 1))
    if (index !== shown) haptics.selectionClick()
    setCurrent(index)
    scroller.current?.scrollTo({ top: nodes[index]?.offset ?? 0, behavior: 'instant' })
  }
  const end = () => {
    drag(false)
    showAWhile()
  }
  const node = nodes[shown]
  return (
    <div
      className={styles.side}
      data-shown={isShown || isDragging}
      aria-hidden
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId)
        drag(true)
        jump(event)
      }}
      onPointerMove={(event) => isDragging && jump(event)}
      onPointerUp={end}
      onPointerCancel={end}
    >
      <div
        ref={bar}
        className={styles.marks}
        style={{ height: `min(100%, ${(nodes.length - 1) * widestSpace}px)` }}
      >
        {nodes.map(({ date }, index) => (
          <i
            key={date}
            className={styles.mark}
            data-year={granularity === 'year'}
            data-current={index === shown}
            style={{ top: `${(index / (nodes.length - 1)) * 100}%` }}
          />
        ))}
        {node && (
          <span
            className={styles.bubble}
            data-shown={isDragging}
            style={{ top: `${(shown / (nodes.length - 1)) * 100}%` }}
          >
            {format[granularity](node.date)}
          </span>
        )}
      </div>
    </div>
  )
}
