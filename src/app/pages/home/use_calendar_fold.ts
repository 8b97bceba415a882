import { useEffect, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { milliseconds } from '#app/layers/slide.ts'
import { useBackAction } from '#app/layers/use_back_action.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarVisibleProvider } from '#app/state/calendar/calendar_visible.ts'
import { homePageStateProvider } from '#app/state/home/home_page_state.ts'
import { HomeMode } from '#common/records/home/home_diary_type.ts'

/** The calendar under the bar: folded, unfolded, or on its way. */
export function useCalendarFold() {
  const [isOpen, setOpen] = useState(false)
  const visible = useNotifier(calendarVisibleProvider)
  const isVisible = useWatch(calendarVisibleProvider)
  const { type, id } = useWatch(homePageStateProvider, (config) => config.homeDiaryType)

  useEffect(() => {
    const arrival = setTimeout(
      () => (isOpen ? visible.setVisible() : visible.setInvisible()),
      milliseconds('--m-move'),
    )
    return () => clearTimeout(arrival)
  }, [isOpen, visible])

  // It belongs to the list of a day. Whoever chooses another list has no use for it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another list closes it
  useEffect(() => {
    if (type !== HomeMode.calendar) setOpen(false)
  }, [type, id])

  const close = () => setOpen(false)
  useBackAction(isOpen, close)

  return {
    isOpen,
    isDrawn: isOpen || isVisible,
    close,
    toggle() {
      haptics.selectionClick()
      // On its way it goes on.
      if (isOpen === isVisible) setOpen(!isOpen)
    },
  }
}
