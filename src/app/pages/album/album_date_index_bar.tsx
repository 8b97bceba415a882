/*
 * Links a column of date marks with the scroll position of the album, in both directions.
 * Scrolling looks up the mark for the current position, and dragging turns the finger's position
 * into a mark and scrolls to its offset. Both paths write the same `current` index, so scroll
 * events are ignored during a drag. A timer hides the bar again after either of them ends.
 */
import { type PointerEvent, type RefObject, useEffect, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { clamp } from '#common/numbers/clamp.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './album_date_index_bar.module.css'
import { type AlbumDateIndexData, type AlbumDateIndexGranularity, dateIndexAt } from './album_dates.ts'

interface Props extends AlbumDateIndexData {
  readonly scroller: RefObject<HTMLElement | null>
}

const format: Record<AlbumDateIndexGranularity, (date: CalendarDay) => string> = {
  day: TimeHelper.formatYMD,
  month: TimeHelper.formatYM,
  year: TimeHelper.formatY,
}

/**
 * Largest distance in pixels between two marks. 12 marks take up 11 * 14 = 154 px, or less if the
 * bar is lower than that.
 */
const maxMarkGap = 14
/** Time in ms until the date index bar hides after the last scroll or touch. */
const hideDelay = 2000

/**
 * Fast-scroll bar at the side of the album, with marks for dates. It is visible while the album scrolls, and the user can drag
 * it.
 */
export function AlbumDateIndexBar({ scroller, nodes, granularity }: Props) {
  const bar = useRef<HTMLDivElement>(null)
  const [current, setCurrent] = useState(0)
  const [isShown, show] = useState(false)
  const [isDragging, drag] = useState(false)
  const hideTimer = useRef<number>(undefined)

  const showTemporarily = () => {
    show(true)
    clearTimeout(hideTimer.current)
    // The third argument is handed to `show` when the timer fires, so this calls `show(false)`.
    hideTimer.current = window.setTimeout(show, hideDelay, false)
  }
  // The scroll listener is added once but has to see the latest `nodes` and `isDragging`. Each
  // render therefore stores a fresh function here, and the listener calls whichever is current.
  const onScrollRef = useRef(() => {})
  onScrollRef.current = () => {
    // `jump` has already set the index. Near the end of the album the scroller can't reach the
    // offset of the last marks, so a lookup by position would pick an earlier mark than the finger
    // did.
    if (isDragging) return
    showTemporarily()
    setCurrent(dateIndexAt(nodes, scroller.current?.scrollTop ?? 0))
  }
  useEffect(() => {
    const element = scroller.current
    const onScroll = () => onScrollRef.current()
    element?.addEventListener('scroll', onScroll, { passive: true })
    return () => {
      clearTimeout(hideTimer.current)
      element?.removeEventListener('scroll', onScroll)
    }
  }, [scroller])

  // With a single mark, the positions below would divide by zero. This return has to stay after
  // all hooks, which React needs in the same order on every render.
  if (nodes.length < 2) return null
  // `current` can be left over from a longer list, for example after a filter change.
  const shown = Math.min(current, nodes.length - 1)
  const jump = ({ clientY }: PointerEvent) => {
    const { top, height } = (bar.current as HTMLElement).getBoundingClientRect()
    const share = clamp((clientY - top) / height, 0, 1)
    // With 12 marks, a finger at half the height gives 0.5 * 11 = 5.5, which rounds to mark 6.
    const index = Math.round(share * (nodes.length - 1))
    if (index !== shown) haptics.selectionClick()
    setCurrent(index)
    scroller.current?.scrollTo({ top: nodes[index]?.offset ?? 0, behavior: 'instant' })
  }
  const end = () => {
    drag(false)
    showTemporarily()
  }
  const node = nodes[shown]
  return (
    <div
      className={styles.bar}
      data-shown={isShown || isDragging}
      aria-hidden
      onPointerDown={(event) => {
        // Keeps move and up events coming here when the finger slides off the narrow bar.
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
        style={{ height: `min(100%, ${(nodes.length - 1) * maxMarkGap}px)` }}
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
