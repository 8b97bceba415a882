import { LayerName } from '#app/layers/layer_name.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { secondaryConfigStateProvider } from '#app/state/preferences/secondary_config_state.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppCheckListTile } from '#app/widgets/rows/app_check_list_tile.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import {
  type CalendarCellStyle,
  calendarCellStyles,
  calendarStyles,
} from '#common/records/preferences/secondary_config.ts'
import { valueAt } from '#common/records/value_at.ts'
import { S } from '#common/texts/s.ts'

/** How the calendar looks, and what its days show. Each choice holds at once. */
export function CalendarStyleSelector() {
  const config = useWatch(secondaryConfigStateProvider)
  const state = useNotifier(secondaryConfigStateProvider)
  const style = valueAt(calendarStyles, config.fullCalendar)
  return (
    <>
      <LayerName text={S.homeMoreCalendarActions} />
      <AppSection>
        <AppSwitchListTile
          title={S.mondayAsCalendarStart}
          value={config.startDayOfWeek === 1}
          onChanged={(isMonday) => state.change('startDayOfWeek', isMonday ? 1 : 7)}
        />
      </AppSection>
      <AppSection header={S.calendarStyleSection} isOneOf>
        <AppCheckListTile
          title={S.defaultCalendar}
          selected={style === 'calendar'}
          onChanged={() => state.calendarStyle('calendar')}
        />
        <AppCheckListTile
          title={S.heatmap}
          selected={style === 'heatmap'}
          onChanged={() => state.calendarStyle('heatmap')}
        />
      </AppSection>
      <CalendarCellStyles
        header={S.defaultCalendarStyle}
        current={valueAt(calendarCellStyles, config.calendar)}
        onChosen={(cellStyle) => state.calendarCellStyle(cellStyle)}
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

interface CellStylesProps {
  readonly header: string
  readonly current: CalendarCellStyle
  readonly onChosen: (style: CalendarCellStyle) => void
}

/** What a day can show. */
function CalendarCellStyles({ header, current, onChosen }: CellStylesProps) {
  const offered = [
    { style: 'none', title: S.defaultOption },
    { style: 'imageOrMood', title: S.calendarStyleImageOrMood, subtitle: S.calendarStylePreferImage },
    { style: 'moodOrImage', title: S.calendarStyleMoodOrImage, subtitle: S.calendarStylePreferMood },
    { style: 'image', title: S.calendarStyleImageOnly },
    { style: 'mood', title: S.calendarStyleMoodOnly },
  ] as const
  return (
    <AppSection header={header} isOneOf>
      {offered.map(({ style, ...row }) => (
        <AppCheckListTile
          key={style}
          {...row}
          selected={style === current}
          onChanged={() => onChosen(style)}
        />
      ))}
    </AppSection>
  )
}
