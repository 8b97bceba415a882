/*
 * Builds the home page settings as sections of rows. Plain on/off preferences go through
 * PreferenceSwitch, while the components further down handle rows whose shown value is worked out
 * from the stored one. The two five-year rows compute a year to show and the first year of their
 * wheel, and YearRow opens the wheel and stores the choice. Values are read with useWatch and
 * written through the notifier of the same provider, so a change comes back as a new render and no
 * row keeps a copy of its own.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { PreferenceSwitch } from '#app/pages/settings/preference_switch.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { syncConfigProvider } from '#app/state/sync/sync_config.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { AppRangePicker } from '#app/widgets/wheel/pick_one_number/app_range_picker.tsx'
import { HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** Number of years that the user can choose from, for the start and for the end of the five-year view. */
const yearCount = 20

/** Settings for the home page. */
export function HomeUISetting() {
  return (
    <>
      <AppSection>
        <AppListTile title={S.calendarConfig} onTap={NavigationHelper.showCalendarStyle} />
      </AppSection>
      <AppSection>
        <FirstOfFiveYears />
        <LastOfFiveYears />
      </AppSection>
      <AppSection>
        <TodayMode />
        <PreferenceSwitch field="showNowButton" title={S.showNowButton} subtitle={S.nowButtonDesc} />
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
        <SyncButtonSwitch />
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

/**
 * A function and not a constant, so the year is worked out again at each render. A constant would
 * keep the year in which the module was loaded, even after New Year.
 */
const thisYear = () => CalendarDay.year(TimeHelper.getUtcDate())

/**
 * The wheel ends with the current year: if that is 2025, first is 2025 - 20 + 1 = 2006 and the
 * values run from 2006 to 2025. A stored 0 counts as not chosen and shows the current year,
 * without being overwritten.
 */
function FirstOfFiveYears() {
  const year = useWatch(diaryConfigStateProvider, (config) => config.fiveYearStartYear)
  return (
    <YearRow
      field="fiveYearStartYear"
      label={S.fiveYearStartYear}
      shown={year || thisYear()}
      first={thisYear() - yearCount + 1}
    />
  )
}

/**
 * The wheel begins with the current year, so in 2025 it runs from 2025 to 2044. A stored year that
 * has passed is raised for display only: 2023 is shown as 2025 but stays stored until the user
 * picks another. As the other wheel stops at the current year, a start chosen there can't lie
 * after the end shown here.
 */
function LastOfFiveYears() {
  const year = useWatch(diaryConfigStateProvider, (config) => config.fiveYearEndYear)
  return (
    <YearRow
      field="fiveYearEndYear"
      label={S.fiveYearEndYear}
      shown={Math.max(year, thisYear())}
      first={thisYear()}
    />
  )
}

interface YearRowProps {
  readonly field: 'fiveYearStartYear' | 'fiveYearEndYear'
  readonly label: string
  /**
   * Year in the row's text and the value handed to the wheel. It can differ from the stored
   * preference, because the callers replace a missing or outdated year first.
   */
  readonly shown: number
  /** First year that the year picker offers. */
  readonly first: number
}

function YearRow({ field, label, shown, first }: YearRowProps) {
  const config = useNotifier(diaryConfigStateProvider)
  const choose = async () => {
    // The index runs from 0 to 19, so the last value is first + 19.
    const values = Array.from({ length: yearCount }, (_, index) => first + index)
    const wheel = <AppRangePicker label={label} values={values} value={shown} />
    const year = await NavigationHelper.showBottomDialog<number>(wheel)
    // A null result means that there is no year to store, and the preference stays as it was.
    if (year !== null) config.change(field, year)
  }
  return <AppListTile title={label} valueText={S.yearValue(shown)} onTap={() => void choose()} />
}

/** Switch that decides whether the Today button opens the five-year view or the normal day view. */
function TodayMode() {
  const config = useNotifier(diaryConfigStateProvider)
  // Any type other than calendarFive reads as off, and switching off stores calendar.
  const isFiveYears = useWatch(
    diaryConfigStateProvider,
    ({ defaultHomePageType }) => defaultHomePageType === HomeEntryList.calendarFive,
  )
  return (
    <AppSwitchListTile
      title={S.defaultTodayMode}
      subtitle={isFiveYears ? S.fiveYearDiary : S.normalCalendar}
      value={isFiveYears}
      onChanged={(fiveYears) =>
        config.change('defaultHomePageType', fiveYears ? HomeEntryList.calendarFive : HomeEntryList.calendar)
      }
    />
  )
}

/** Switch for the sync button on the home page. While a sync is set up, the button is always shown. */
function SyncButtonSwitch() {
  const config = useNotifier(diaryConfigStateProvider)
  const isWanted = useWatch(diaryConfigStateProvider, ({ showSyncButton }) => showSyncButton)
  // While this is true the switch shows on and its taps are dropped, so the stored wish is left
  // alone. With showSyncButton false and sync on, the switch is on; once sync is off, it shows off
  // again.
  const isSyncOn = useWatch(syncConfigProvider, SyncPreference.isOn)
  return (
    <AppSwitchListTile
      title={S.showSyncButtonAlways}
      subtitle={S.showSyncButtonAlwaysDesc}
      value={isWanted || isSyncOn}
      onChanged={(value) => isSyncOn || config.change('showSyncButton', value)}
    />
  )
}
