/*
 * Renders the home page settings in a single component that watches the whole diary config, so any
 * change to it renders all rows again. PreferenceSwitch covers the plain switches; the start page
 * and the sync button are wired by hand because their shown value is derived. The two year rows
 * share a local helper that draws the row, opens the wheel and stores the result.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { syncConfigProvider } from '#app/state/sync/sync_config.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { AppRangePicker } from '#app/widgets/wheel/app_range_picker.tsx'
import { HomeMode } from '#common/records/home/home_diary_type.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { S } from '#common/texts/s.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { PreferenceSwitch } from './preference_switch.tsx'

/** As many as each of the two wheels offers. */
const years = 20

/** What the home page shows, and with what it begins. */
export function HomeUISetting() {
  // state is the notifier used for writing, and config on the next line holds the current values
  // for reading.
  const state = useNotifier(diaryConfigStateProvider)
  const config = useWatch(diaryConfigStateProvider)
  // While sync is on, the sync button's switch is forced on and ignores taps. The stored
  // showSyncButton isn't changed by this, so the user's own choice returns when sync is switched
  // off.
  const isSyncOn = useWatch(syncConfigProvider, SyncPreference.isOn)
  const beginsWithFiveYears = config.defaultHomePageType === HomeMode.calendarFive
  // Worked out once for each render, so both year rows agree on the same year.
  const thisYear = DayMs.year(TimeHelper.getUtcDate())
  // A plain function called while rendering, not a component of its own. The callers pass shown
  // and first: in 2030 the start wheel covers 2011 to 2030 and the end wheel 2030 to 2049. A start
  // year of 0 is shown as 2030, and so is an end year of 2028, but neither is stored by showing
  // it.
  const yearRow = (
    field: 'fiveYearStartYear' | 'fiveYearEndYear',
    label: string,
    { shown, first }: { readonly shown: number; readonly first: number },
  ) => {
    const choose = async () => {
      const values = Array.from({ length: years }, (_, index) => first + index)
      const wheel = <AppRangePicker label={label} values={values} value={shown} />
      const year = await NavigationHelper.showBottomDialog<number>(wheel)
      // Compared with null and stored only if a year came back; otherwise the old year stays.
      if (year !== null) state.change(field, year)
    }
    return <AppListTile title={label} valueText={S.yearValue(shown)} onTap={() => void choose()} />
  }
  return (
    <>
      <AppSection>
        <AppListTile title={S.calendarConfig} onTap={NavigationHelper.showCalendarStyle} />
      </AppSection>
      <AppSection>
        {yearRow('fiveYearStartYear', S.fiveYearStartYear, {
          shown: config.fiveYearStartYear || thisYear,
          first: thisYear - years + 1,
        })}
        {yearRow('fiveYearEndYear', S.fiveYearEndYear, {
          shown: Math.max(config.fiveYearEndYear, thisYear),
          first: thisYear,
        })}
      </AppSection>
      <AppSection>
        <AppSwitchListTile
          title={S.defaultTodayMode}
          subtitle={beginsWithFiveYears ? S.fiveYearDiary : S.normalCalendar}
          value={beginsWithFiveYears}
          onChanged={(fiveYears) =>
            state.change('defaultHomePageType', fiveYears ? HomeMode.calendarFive : HomeMode.calendar)
          }
        />
        <PreferenceSwitch
          field="fixNowButton"
          title={S.showTodayButtonElsewhere}
          subtitle={S.showTodayButtonElsewhereDesc}
        />
      </AppSection>
      <AppSection>
        <PreferenceSwitch field="isBuLuMode" title={S.buluMode} subtitle={S.buluModeDesc} />
        <PreferenceSwitch
          field="showThatDay"
          title={S.showThatDay}
          subtitle={S.showThatDayInFiveYearHidden}
        />
        <PreferenceSwitch field="showCurrentYearInThisDayThatYear" title={S.includeCurrentYearInThatDay} />
        <AppSwitchListTile
          title={S.showSyncButtonAlways}
          subtitle={S.showSyncButtonAlwaysDesc}
          value={config.showSyncButton || isSyncOn}
          onChanged={(value) => isSyncOn || state.change('showSyncButton', value)}
        />
      </AppSection>
      <AppSection>
        <AppListTile
          title={S.homePageNavButtons}
          subtitle={S.homePageNavButtonsHint}
          onTap={NavigationHelper.goCustomHomeDialog}
        />
      </AppSection>
      <AppSection>
        <AppListTile title={S.homePageBackground} onTap={() => NavigationHelper.goSelectHomeBackground()} />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}
