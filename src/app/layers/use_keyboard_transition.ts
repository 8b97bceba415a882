import { type RefObject, useEffect } from 'react'
import { milliseconds } from './slide.ts'

/** A sheet glides up with the phone's keyboard and down again, where its room only jumps. */
export function useKeyboardTransition(sheet: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = sheet.current
    const room = element?.parentElement
    if (!element || !room) return
    let height = room.offsetHeight
    const observer = new ResizeObserver(() => {
      const risen = height - room.offsetHeight
      height = room.offsetHeight
      if (risen === 0) return
      const options = { duration: milliseconds('--m-touch'), easing: 'ease-out' }
      element.animate([{ translate: `0 ${risen}px` }, { translate: '0 0' }], options)
    })
    observer.observe(room)
    return () => observer.disconnect()
  }, [sheet])
}
