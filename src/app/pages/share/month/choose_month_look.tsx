import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { cellStyleChoices } from '#app/widgets/calendar/cell_style_choices.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import { AppBottomPopupTitle } from '#app/widgets/sheets/sheet_title.tsx'
import type { CalendarCellStyle } from '#common/records/preferences/calendar_and_editor_preferences.ts'
import { S } from '#common/texts/s.ts'

export interface MonthLook {
  readonly style: CalendarCellStyle
  /** Whether days that show a picture or a mood also show the number of the day. */
  readonly showDate: boolean
}

/** Lets the user choose how the days look in the shared picture of a month. The calendar on the home page doesn't change. */
export const chooseMonthLook = (look: MonthLook) =>
  NavigationHelper.showBottomDialog<MonthLook>(
    <>
      <AppBottomPopupTitle title={S.calendarStyleSection} />
      <SingleChoiceSection
        choices={cellStyleChoices()}
        chosen={look.style}
        onChosen={(style) => NavigationHelper.pop({ ...look, style })}
      />
      <AppSection>
        <AppSwitchListTile
          title={S.showDateNumber}
          subtitle={S.showDateNumberDesc}
          value={look.showDate}
          onChanged={(showDate) => NavigationHelper.pop({ ...look, showDate })}
        />
      </AppSection>
      <AppSafeBottomSpace />
    </>,
    { pageName: 'CalendarStyleSelector', showDragHandle: true },
  )
