import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import { MagnifyingGlassIcon } from '@phosphor-icons/react/MagnifyingGlass'
import { SelectorAppBar } from '#app/cards/selection/selector_app_bar.tsx'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { dayTitle, homeTitleProvider } from '#app/state/home/home_title.ts'
import { audioPlayerProvider } from '#app/state/media/play_audio.ts'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import { diarySelectorProvider, isSelectingIn } from '#app/state/selection/diary_selector.ts'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppUserAvatar } from '#app/widgets/pictures/app_user_avatar.tsx'
import { ColorExt } from '#common/colour/color_ext.ts'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'
import { S } from '#common/texts/s.ts'
import styles from './home_app_bar.module.css'
import { HomeSyncButton } from './home_sync_button.tsx'
import { HomeMoreButton } from './more/home_more_button.tsx'

interface Props {
  readonly isCalendarOpen: boolean
  readonly onTapTitle: () => void
}

/** App bar of the home page. Its title names the list that is shown, and a tap on the title opens the calendar. */
export function HomeAppBar({ isCalendarOpen, onTapTitle }: Props) {
  const background = useHomeBg()
  const search = useNotifier(searchInfoStateProvider)
  const tint = HomeBg.titleTintColor(background)
  const statusBar = HomeBg.statusBarStyle(background)
  const container = useContainer()
  /** Opens the audio player again. Audio goes on playing after the user has closed the player. */
  const openAudioPlayer = () => {
    const { media } = container.read(audioPlayerProvider)
    if (media) void NavigationHelper.goAudioPlayerPage(media)
    else ToastHelper.showToast(S.audioNotDetected)
  }
  const isSelecting = useWatch(diarySelectorProvider, isSelectingIn('home'))
  const darkStatusBar = statusBar === null ? undefined : statusBar === 'dark'
  const barProps = {
    className: styles.bar,
    'data-on-picture': tint !== null,
    style: { color: tint === null ? undefined : ColorExt.toCss(tint) },
  }
  if (isSelecting) {
    return (
      <div {...barProps}>
        <SelectorAppBar darkStatusBar={darkStatusBar} />
      </div>
    )
  }
  return (
    <div {...barProps}>
      <VomoAppBar
        darkStatusBar={darkStatusBar}
        leading={
          <div className={styles.avatar}>
            <IconButton
              label={S.sideDrawer}
              onTap={() => void NavigationHelper.goDrawer()}
              onLongPress={openAudioPlayer}
            >
              <AppUserAvatar size={32} />
            </IconButton>
          </div>
        }
        title={
          <button type="button" className={styles.title} aria-expanded={isCalendarOpen} onClick={onTapTitle}>
            <Title />
          </button>
        }
        actions={
          <>
            <HomeSyncButton />
            <IconButton label={S.search} onTap={() => search.init()}>
              <MagnifyingGlassIcon size={22} />
            </IconButton>
            <HomeMoreButton />
          </>
        }
      />
    </div>
  )
}

/** Title of the home page. An arrow beside it shows that the list depends on the day selected in the calendar. */
function Title() {
  const title = useWatch(homeTitleProvider)
  const mode = useWatch(homePageStateProvider, (config) => config.homeDiaryType)
  const day = useWatch(calendarDateProvider)
  const today = useWatch(todayProvider)
  const arrow = <CaretDownIcon size={16} className={styles.arrow} />
  if (mode.filterCalendar) {
    return (
      <span className={styles.tagTitle}>
        <span className={styles.name}>{title}</span>
        <span className={styles.day}>
          {dayTitle(day, today)}
          {arrow}
        </span>
      </span>
    )
  }
  if (HomeDiaryType.isCalendar(mode) || HomeDiaryType.isCalendarFive(mode)) {
    return (
      <>
        <span className={styles.date}>
          {title.split(' ').map((part) => (
            <span key={part}>{part} </span>
          ))}
        </span>
        {arrow}
      </>
    )
  }
  return <span className={styles.name}>{title}</span>
}
