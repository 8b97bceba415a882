import { type RefObject, useEffect } from 'react'
import { cssDuration } from './slide.ts'

/**
 * Lets a sheet glide to its new place when the phone's keyboard opens or closes. It would jump otherwise, because the height of
 * the page changes in one step.
 */
export function useSheetKeyboardTransition(sheet: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = sheet.current
    const container = element?.parentElement
    if (!element || !container) return
    let height = container.offsetHeight
    const observer = new ResizeObserver(() => {
      const distance = height - container.offsetHeight
      height = container.offsetHeight
      if (distance === 0) return
      const options = { duration: cssDuration('--m-touch'), easing: 'ease-out' }
      element.animate([{ translate: `0 ${distance}px` }, { translate: '0 0' }], options)
    })
    observer.observe(container)
    return () => observer.disconnect()
  }, [sheet])
}
