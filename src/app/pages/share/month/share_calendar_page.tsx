/*
 * Lets the user arrange a month as a picture and then save or share it. One focused day drives the
 * page: the heading, the bottle's month and the range of loaded days all derive from it, and the
 * date picker, swiping and tapping a day in another month change it. The bottle's style and the
 * look of the days are held in local state. The export buttons receive the element inside the
 * screenshot container, so the controls in the footer stay out of the picture.
 */
import { CalendarBlankIcon } from '@phosphor-icons/react/CalendarBlank'
import { useRef, useState } from 'react'
import { type ImageExport, SaveOrShareButtons } from '#app/device/save_or_share_buttons.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarTagProvider } from '#app/state/calendar/heat_map_info.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { secondaryConfigStateProvider } from '#app/state/preferences/calendar_and_editor_preferences.ts'
import {
  type SharedCalendarDays,
  sharedCalendarDaysProvider,
} from '#app/state/share/calendar_picture_days.ts'
import { useWatchKeepingPrevious } from '#app/state/use_watch_keeping_previous.ts'
import { requestTiltPermission } from '#app/widgets/balls/tilt.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { SegmentedControl } from '#app/widgets/buttons/segmented_control.tsx'
import { cellStyleChoices } from '#app/widgets/calendar/cell_style_choices.ts'
import { SwipeableMonthCalendar } from '#app/widgets/calendar/swipeable_month_calendar.tsx'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { MinPixelRatio } from '#app/widgets/pictures/use_pixel_size.ts'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { ScrollableScreenshotContainer } from '#app/widgets/shared_picture/scrollable_screenshot_container.tsx'
import { calendarCellStyles } from '#common/records/preferences/calendar_and_editor_preferences.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { chooseMonthLook, type MonthLook } from './choose_month_look.tsx'
import { MoodBottle, type ShareCalendarMoodBottle } from './mood_bottle.tsx'
import styles from './share_calendar_page.module.css'

/**
 * Stands in until the days have a value, and as a constant it gives the calendar the same object
 * on each render.
 */
const nothing: SharedCalendarDays = new Map()

/** Page that shares a month as a picture: its moods in a bottle, and its calendar below. */
export function ShareCalendarPage({ day }: { readonly day: CalendarDay }) {
  const container = useContainer()
  const picture = useRef<HTMLDivElement>(null)
  const today = useWatch(todayProvider)
  // The saved preferences are read once, as the starting point. Later choices replace this state
  // and aren't written back, so they last as long as the page.
  const [look, setLook] = useState<MonthLook>(() => {
    const { calendar, showDateWhenHasImageOrMood } = container.read(secondaryConfigStateProvider)
    return { style: valueAtOrFirst(calendarCellStyles, calendar), showDate: showDateWhenHasImageOrMood }
  })
  // A day in the future is replaced by today, which also keeps the picker's initial date within
  // its upper limit when the page opens.
  const [focused, focus] = useState(Math.min(day, today) as CalendarDay)
  const [hasBottle, setHasBottle] = useState(true)
  const [bottle, setBottle] = useState<ShareCalendarMoodBottle>('bottle')
  // Moving the focus within a month leaves this value the same, so the bottle and the loaded range
  // change just when the month does.
  const month = TimeHelper.getMonthFirstDay(focused)

  const tagId = useWatch(calendarTagProvider)
  // For 1 March in a year that isn't a leap year, the range goes from 20 January to 20 May. That
  // covers February and April completely, with days to spare for the cells of adjoining months at
  // the edges of a calendar grid.
  const days = useWatchKeepingPrevious(
    sharedCalendarDaysProvider({
      // Loads the neighbouring months too, because they are visible while the user swipes to them.
      first: CalendarDay.addDays(month, -40),
      last: CalendarDay.addDays(month, 80),
      tagIds: tagId ? [tagId] : [],
      newestFirst: false,
    }),
  )

  // The picker gives null when nothing was chosen, and the focus then stays where it was.
  const chooseMonth = async () => {
    const chosen = await NavigationHelper.showAppDatePicker({ initialDate: focused, upperDate: today })
    if (chosen !== null) focus(chosen)
  }
  // The sheet closes on the first change and returns a complete look with that one field replaced,
  // so the result can take the place of the old state. Closing it without a choice keeps the
  // current look.
  const chooseLook = async () => {
    const chosen = await chooseMonthLook(look)
    if (chosen) setLook(chosen)
  }
  // The ref is null until the picture is mounted, and nothing is exported then. The element is
  // read at the time of the tap, not when the page renders.
  const send = (exportImage: ImageExport) => void (picture.current && exportImage(picture.current))
  return (
    <PageScaffold scrollsItself appBar={<VomoAppBar title={S.share} />}>
      <div className={styles.window}>
        <ScrollableScreenshotContainer ref={picture} isCentered inset={16}>
          <MinPixelRatio value={3}>
            <div className={styles.picture}>
              <header className={styles.head}>
                <button type="button" className={styles.month} onClick={() => void chooseMonth()}>
                  {TimeHelper.formatM(focused)}
                  <span>{TimeHelper.formatY(focused)}</span>
                </button>
                <CalvorinView size={24} />
              </header>
              {hasBottle && (
                <>
                  <div className={styles.card}>
                    <MoodBottle look={bottle} month={month} />
                  </div>
                  <p className={styles.caption}>{S.yearBall}</p>
                </>
              )}
              <div className={styles.card} aria-busy={days.status !== 'value'}>
                <SwipeableMonthCalendar
                  selected={focused}
                  cellStyle={look.style}
                  showDate={look.showDate}
                  days={days.value ?? nothing}
                  marksSelected={false}
                  onTurn={focus}
                  onChoose={(chosen) => TimeHelper.isSameYearMonth(chosen, focused) || focus(chosen)}
                />
              </div>
              {hasBottle && (
                <p className={styles.caption}>
                  {cellStyleChoices().find(({ value }) => value === look.style)?.title}
                </p>
              )}
            </div>
          </MinPixelRatio>
        </ScrollableScreenshotContainer>
      </div>
      <footer className={styles.bottom}>
        <AppSwitchListTile title={S.showMoodBottle} value={hasBottle} onChanged={setHasBottle} />
        <div className={styles.choice}>
          <span>{S.moodBottleStyle}</span>
          <SegmentedControl
            label={S.moodBottleStyle}
            segments={[
              { text: S.shareCalendarMoodBottleNone, value: 'none' },
              { text: S.shareCalendarMoodBottleBottle, value: 'bottle' },
              { text: S.shareCalendarMoodBottleBottleSmall, value: 'bottleSmall' },
            ]}
            value={bottle}
            onChange={(chosen) => {
              // Browsers that guard motion sensors, such as Safari on iOS, ask for permission just
              // in response to a user gesture, so the request is made directly in this handler. It
              // isn't awaited, so the bottle changes whatever the answer is.
              void requestTiltPermission()
              setBottle(chosen)
            }}
          />
        </div>
        <div className={styles.buttons}>
          <IconButton label={S.calendarStyleSection} onTap={() => void chooseLook()}>
            <CalendarBlankIcon size={24} />
          </IconButton>
          <SaveOrShareButtons size={24} onChosen={send} />
        </div>
        <AppSafeBottomSpace height={0} />
      </footer>
    </PageScaffold>
  )
}
