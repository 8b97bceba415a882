import { useEffect, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { cssDuration } from '#app/layers/slide.ts'
import { useBackOnHomePage } from '#app/layers/use_back_on_home_page.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarVisibleProvider } from '#app/state/calendar/calendar_visible.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { HomeEntryList } from '#common/records/home/home_entry_lists.ts'

/** State of the home page's calendar, including the animation that opens and closes it. */
export function useCalendarToggle() {
  const [isOpen, setOpen] = useState(false)
  const visible = useNotifier(calendarVisibleProvider)
  const isVisible = useWatch(calendarVisibleProvider)
  const { type, id } = useWatch(homePageStateProvider, (config) => config.homeDiaryType)

  useEffect(() => {
    const animationTimer = setTimeout(
      () => (isOpen ? visible.setVisible() : visible.setInvisible()),
      cssDuration('--m-move'),
    )
    return () => clearTimeout(animationTimer)
  }, [isOpen, visible])

  // Closes the calendar when the user opens another list, unless that is the list of the day selected in the calendar.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only for another list
  useEffect(() => {
    if (type !== HomeEntryList.calendar) setOpen(false)
  }, [type, id])

  const close = () => setOpen(false)
  useBackOnHomePage(isOpen, close)

  return {
    isOpen,
    isVisible: isOpen || isVisible,
    close,
    toggle() {
      haptics.selectionClick()
      // Ignores taps while the calendar is opening or closing.
      if (isOpen === isVisible) setOpen(!isOpen)
    },
  }
}
