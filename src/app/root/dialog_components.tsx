import type { Dialogs } from '#app/navigation/dialogs.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppDialog } from '#app/widgets/dialogs/app_dialog.tsx'
import { AppGotDialog } from '#app/widgets/dialogs/app_got_dialog.tsx'
import { AppThreeButtonsDialog } from '#app/widgets/dialogs/app_three_buttons_dialog.tsx'
import { EditDialog } from '#app/widgets/dialogs/edit_dialog.tsx'
import { ImageFromAlbumOrLinkSheet } from '#app/widgets/sheets/image_from_album_or_link_sheet.tsx'
import { AppDatePicker } from '#app/widgets/wheel/date/app_date_picker.tsx'
import { AppRangePicker } from '#app/widgets/wheel/pick_one_number/app_range_picker.tsx'
import { EditTimePicker } from '#app/widgets/wheel/time_of_day/time_picker_sheet.tsx'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

const { showBottomDialog, showCenterDialog } = NavigationHelper

/** Functions that open the common dialogs, such as a question or a date picker. See `Dialogs`. */
export const dialogComponents: Dialogs = {
  showWarn: (dialog) => showCenterDialog(<AppDialog {...dialog} />, { pageName: '/AppWarnHint' }),
  showThreeButtonsWarn: (dialog) =>
    showCenterDialog(<AppThreeButtonsDialog {...dialog} />, {
      pageName: '/AppThreeButtonsDialog',
      haptic: false,
    }),
  showGotWarn: (dialog) => showCenterDialog(<AppGotDialog {...dialog} />, { pageName: '/AppGotDialog' }),
  showEditDialog: (dialog) => showBottomDialog(<EditDialog {...dialog} />, { pageName: '/editDialog' }),
  goEditOrCreatePage: (dialog) =>
    showBottomDialog(<EditDialog {...dialog} look="name" />, { pageName: '/editOrCreateTag' }),
  pickImage: () =>
    showBottomDialog(<ImageFromAlbumOrLinkSheet />, { pageName: '/pickImage', showDragHandle: true }),
  showAppDatePicker: (picker) =>
    showBottomDialog(<AppDatePicker {...picker} />, { pageName: '/AppWarnHint', surfaceColor: true }),
  selectTime: (initialTime) =>
    showBottomDialog(<EditTimePicker initialTime={initialTime} />, { surfaceColor: true }),
  selectMonth: (month) =>
    showBottomDialog(<AppRangePicker label={S.month} values={numbers(1, 12)} value={month} />, {
      pageName: '/AppMonthPicker',
      surfaceColor: true,
    }),
  selectYear(year) {
    const thisYear = CalendarDay.year(TimeHelper.getUtcDate())
    return showBottomDialog(<AppRangePicker label={S.year} values={numbers(1990, thisYear)} value={year} />, {
      pageName: '/AppYearPicker',
      surfaceColor: true,
    })
  },
}

const numbers = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index)
