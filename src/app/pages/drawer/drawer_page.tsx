import { ChartBarIcon } from '@phosphor-icons/react/ChartBar'
import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { ImagesIcon } from '@phosphor-icons/react/Images'
import { NotebookIcon } from '@phosphor-icons/react/Notebook'
import { PaletteIcon } from '@phosphor-icons/react/Palette'
import { ShuffleIcon } from '@phosphor-icons/react/Shuffle'
import { type RefObject, useEffect, useRef } from 'react'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { retryCallInBackground } from '#app/bridge/retry_call.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { availableUpdateProvider } from '#app/state/account/newest_release.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { avatarDragGameProvider } from '#app/state/drawer/avatar_drag_game.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { themeColorsProvider } from '#app/theme/list_of_themes/theme_colors.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { chineseUpdateLogs } from '#common/releases/update_log.ts'
import { S } from '#common/texts/s.ts'
import { yearProgress } from '#common/time/year_progress.ts'
import { BuiltInHomeListSelector } from './built_in_home_list_selector.tsx'
import styles from './drawer_page.module.css'
import { MonthMoodBalls } from './month_mood_balls.tsx'
import { UserInfo } from './user_info.tsx'

/** Side drawer with links to the other pages and to all lists of the home page. */
export function DrawerPage() {
  const isPlaying = useWatch(avatarDragGameProvider, ({ isOn }) => isOn)
  const isAlbumOnHome = useWatch(diaryConfigStateProvider, (config) => config.addAlbumToHome)
  const isReviewOnHome = useWatch(diaryConfigStateProvider, (config) => config.addRandomReviewToHome)
  const isStatisticsOnHome = useWatch(diaryConfigStateProvider, (config) => config.addStatisticsToHome)
  const hasBalls = useWatch(diaryConfigStateProvider, (config) => config.ballConfig.showBall)
  const game = useNotifier(avatarDragGameProvider)
  const version = useRef<HTMLParagraphElement>(null)
  useEffect(() => () => game.end(), [game])
  return (
    <nav className={styles.drawer}>
      <ScreenReaderTitle text={S.sideDrawer} />
      <div className={styles.content} data-away={isPlaying} {...scrollableByKeys}>
        <UserInfo />
        <div className={styles.menu} data-away={isPlaying}>
          <YearProgress />
          <AppSection>
            <CustomTheme />
            <AppListTile
              title={S.template}
              leading={<NotebookIcon size={22} />}
              onTap={NavigationHelper.goTemplatePage}
            />
            {!isReviewOnHome && (
              <AppListTile
                title={S.randomMemory}
                leading={<ShuffleIcon size={22} />}
                onTap={NavigationHelper.goReviewRandomPage}
              />
            )}
            {!isStatisticsOnHome && (
              <AppListTile
                title={S.statistical}
                leading={<ChartBarIcon size={22} />}
                onTap={NavigationHelper.goStatistical}
              />
            )}
            {!isAlbumOnHome && (
              <AppListTile
                title={S.photoAlbum}
                leading={<ImagesIcon size={22} />}
                onTap={NavigationHelper.goAlbumPage}
              />
            )}
            <AppListTile
              title={S.settings}
              leading={<GearSixIcon size={22} />}
              onTap={NavigationHelper.goSettings}
            />
          </AppSection>
          <BuiltInHomeListSelector />
        </div>
      </div>
      <div className={styles.footer} data-has-balls={hasBalls}>
        <Version elementRef={version} />
      </div>
      {hasBalls && <MonthMoodBalls version={version} />}
    </nav>
  )
}

/** Menu item for custom themes. It loads the themes in advance, so that their page can show them when it opens. */
function CustomTheme() {
  const themes = useNotifier(themeColorsProvider)
  useEffect(() => void retryCallInBackground(() => themes.refresh()), [themes])
  return (
    <AppListTile
      title={S.customTheme}
      leading={<PaletteIcon size={22} />}
      onTap={NavigationHelper.goCustomThemeSettings}
    />
  )
}

/** Shows the installed app version and its date. Empty until the user has agreed to the privacy policy. */
function Version({ elementRef }: { readonly elementRef: RefObject<HTMLParagraphElement | null> }) {
  const isPlaying = useWatch(avatarDragGameProvider, ({ isOn }) => isOn)
  const isOutdated = useWatch(availableUpdateProvider) !== null
  const { versionName, verCode } = AppHelper.facts
  const installed = versionName !== '' && `v${versionName}-${verCode} (${chineseUpdateLogs[0]?.date})`
  return (
    <p ref={elementRef} className={`${styles.version} ${styles.menu}`} data-away={isPlaying}>
      {isOutdated ? (
        <button type="button" className={styles.update} onClick={() => NavigationHelper.toMarket()}>
          {installed} <span>new</span>
        </button>
      ) : (
        installed
      )}
    </p>
  )
}

function YearProgress() {
  const { year, share, percent, left } = yearProgress(useWatch(todayProvider))
  const words = S.yearProgress(year, percent, left)
  return (
    <button type="button" className={styles.year} onClick={() => void NavigationHelper.goShareYearCalendar()}>
      {words}
      <span aria-hidden className={styles.filled} style={{ clipPath: `inset(0 ${100 - share * 100}% 0 0)` }}>
        {words}
      </span>
    </button>
  )
}
