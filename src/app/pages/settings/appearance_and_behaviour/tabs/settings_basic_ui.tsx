/*
 * Lists the general appearance settings, most of them rows that lead to a page or sheet of their
 * own. Two parts need state and are split off: the mood ball rows, where one switch decides
 * whether a second row exists, and the font row, whose tap depends on the current theme. Both
 * watch their provider directly, so a change made elsewhere shows up here too.
 */
import { useLanguage } from '#app/layers/language.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppLockStatusRow } from '#app/pages/settings/app_lock_status_row.tsx'
import { PreferenceSwitch } from '#app/pages/settings/preference_switch.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { customThemeFontConfigProvider } from '#app/theme/user_fonts/font_config.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { S } from '#common/texts/s.ts'

/** General settings for appearance, such as theme, font and language. */
export function SettingsBasicUI() {
  // Only 'en' is labelled as English in the language row; any other value gets the Chinese label.
  const language = useLanguage()
  return (
    <>
      <AppSection>
        <AppListTile title={S.theme} onTap={NavigationHelper.goThemeSettings} />
        <FontCell />
        <AppListTile
          title={S.language}
          valueText={language === 'en' ? S.english : S.chinese}
          onTap={NavigationHelper.goLocale}
        />
        <MoodBallRows />
      </AppSection>
      <AppSection>
        <AppListTile title={S.tagConfig} onTap={NavigationHelper.goTagSettings} />
      </AppSection>
      <AppSection>
        <AppListTile title={S.appIcon} onTap={NavigationHelper.goIconSettings} />
        <AppListTile title={S.widget} onTap={NavigationHelper.goConfigWidget} />
      </AppSection>
      <AppSection>
        <PreferenceSwitch field="vibrate" title={S.vibrate} />
        <AppLockStatusRow />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}

/**
 * The row for the display mode is rendered only while the ball is shown. It opens nothing: a tap
 * switches straight to the other mode, from 'oneToOne' to 'grouped', and from any other value to
 * 'oneToOne'.
 */
function MoodBallRows() {
  const { showBall, displayMode } = useWatch(diaryConfigStateProvider, (config) => config.ballConfig)
  // Both values sit inside the nested ballConfig, so they are written through setters of their own
  // and not with change and a field name.
  const config = useNotifier(diaryConfigStateProvider)
  const isOneToOne = displayMode === 'oneToOne'
  return (
    <>
      <AppSwitchListTile
        title={S.showMonthlyMoodBall}
        subtitle={S.showMonthlyMoodBallDesc}
        value={showBall}
        onChanged={(isOn) => config.setShowBall(isOn)}
      />
      {showBall && (
        <AppListTile
          title={S.moodBallDisplayMode}
          subtitle={isOneToOne ? S.oneDiaryOneMood : S.oneMoodMultipleDiaries}
          onTap={() => config.setBallDisplayMode(isOneToOne ? 'grouped' : 'oneToOne')}
        />
      )}
    </>
  )
}

function FontCell() {
  // Whether the current theme has a font of its own that is available on this device. Otherwise the user's own font is used and
  // can be changed.
  const isOfTheme = useWatch(customThemeFontConfigProvider, ({ value }) => Boolean(value))
  // The row can be tapped in both cases. With a theme font, the tap explains why there is nothing
  // to choose, instead of opening a selection.
  const open = () => {
    if (isOfTheme) ToastHelper.showToast(S.customThemeHasFont)
    else void NavigationHelper.goSelectFont()
  }
  return <AppListTile title={S.font} onTap={open} />
}
