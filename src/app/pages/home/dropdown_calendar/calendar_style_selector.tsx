import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { secondaryConfigStateProvider } from '#app/state/preferences/calendar_and_editor_preferences.ts'
import { cellStyleChoices } from '#app/widgets/calendar/cell_style_choices.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import {
  calendarCellStyles,
  calendarStyles,
} from '#common/records/preferences/calendar_and_editor_preferences.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import { S } from '#common/texts/s.ts'

/** Sheet with settings for the calendar's style and for what its days show. Each change applies at once. */
export function CalendarStyleSelector() {
  const config = useWatch(secondaryConfigStateProvider)
  const state = useNotifier(secondaryConfigStateProvider)
  return (
    <>
      <ScreenReaderTitle text={S.homeMoreCalendarActions} />
      <AppSection>
        <AppSwitchListTile
          title={S.mondayAsCalendarStart}
          value={config.startDayOfWeek === 1}
          onChanged={(isMonday) => state.change('startDayOfWeek', isMonday ? 1 : 7)}
        />
      </AppSection>
      <SingleChoiceSection
        header={S.calendarStyleSection}
        choices={[
          { value: 'calendar', title: S.defaultCalendar },
          { value: 'heatmap', title: S.heatmap },
        ]}
        chosen={valueAtOrFirst(calendarStyles, config.fullCalendar)}
        onChosen={(style) => state.calendarStyle(style)}
      />
      <SingleChoiceSection
        header={S.defaultCalendarStyle}
        choices={cellStyleChoices()}
        chosen={valueAtOrFirst(calendarCellStyles, config.calendar)}
        onChosen={(style) => state.calendarCellStyle(style)}
      />
      <AppSection>
        <AppSwitchListTile
          title={S.tagCalendarMood}
          subtitle={S.tagCalendarMoodDesc}
          value={config.tagCalendar}
          onChanged={(value) => state.change('tagCalendar', value)}
        />
        <AppSwitchListTile
          title={S.showDateNumber}
          subtitle={S.showDateNumberDesc}
          value={config.showDateWhenHasImageOrMood}
          onChanged={(value) => state.change('showDateWhenHasImageOrMood', value)}
        />
      </AppSection>
      <AppSection>
        <AppListTile title={S.calendarImage} valueText={S.thisMonth} onTap={openCovers} />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}

function openCovers(): void {
  NavigationHelper.pop()
  void NavigationHelper.goCalendarImageManager()
}
