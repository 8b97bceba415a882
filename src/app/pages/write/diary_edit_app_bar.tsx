/*
 * Heads the editor with the entry's date and time and with buttons for leaving, photo metadata,
 * templates and settings. Date and time are read from the edited entry. A tap opens a picker
 * attached to the tapped title, and the picked value goes back to the entry's notifier, which
 * updates the title. A time capsule gets an extra button with an explanation and a different range
 * of dates.
 */
import { ArrowLeftIcon } from '@phosphor-icons/react/ArrowLeft'
import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { PillIcon } from '@phosphor-icons/react/Pill'
import type { ReactNode } from 'react'
import type { QuillControllerContainer } from '#app/editor/editor_with_body.ts'
import { ToolbarButton } from '#app/editor/tools/toolbar_button.tsx'
import { useLayer } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { diaryTemplateListProvider } from '#app/state/templates/diary_template_list.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { AppDatePicker } from '#app/widgets/wheel/date/app_date_picker.tsx'
import { EditTimePicker } from '#app/widgets/wheel/time_of_day/time_picker_sheet.tsx'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import { TimeHelper, type TimeOfDay } from '#common/time/time_helper.ts'
import styles from './diary_edit_app_bar.module.css'
import { PhotoMetadataButton } from './photo_metadata_button.tsx'
import { templateButton } from './template_button.tsx'

/** App bar of the editor. A tap on the entry's date or time changes it. */
export function DiaryEditAppBar({ editor }: { readonly editor: QuillControllerContainer }) {
  const ref = useContainer()
  // The layer's title id is put on the element around date and time, so these two serve as the
  // page's title.
  const { titleId } = useLayer()
  const isCapsule = useWatch(diaryEditInfoProvider, (diary) => diary?.isCapsule)
  // Loads the templates in advance. Otherwise their popover would grow after it has opened, under the user's finger.
  useNotifier(diaryTemplateListProvider)
  return (
    <header className={styles.bar}>
      <IconButton label={S.back} onTap={NavigationHelper.maybePop}>
        <ArrowLeftIcon size={22} />
      </IconButton>
      <div className={styles.when} id={titleId}>
        <DateTitle />
        <TimeTitle />
      </div>
      <PhotoMetadataButton />
      {isCapsule && (
        <IconButton label={S.timeCapsuleTitle} onTap={explainCapsule}>
          <PillIcon size={22} />
        </IconButton>
      )}
      <ToolbarButton button={templateButton} context={{ ref, editor }} />
      <IconButton label={S.settings} onTap={() => void NavigationHelper.goUISettings(3)}>
        <GearSixIcon size={22} />
      </IconButton>
    </header>
  )
}

function explainCapsule(): void {
  void NavigationHelper.showGotWarn({ title: S.timeCapsule, content: S.timeCapsuleTips })
}

function DateTitle() {
  const info = useNotifier(diaryEditInfoProvider)
  const date = useWatch(diaryEditInfoProvider, (diary) => diary?.date)
  const isCapsule = useWatch(diaryEditInfoProvider, (diary) => diary?.isCapsule)
  // Stands after the hooks, because React needs the same hooks in the same order on each render,
  // with or without an entry.
  if (!date) return null
  const pick = async (title: HTMLElement) => {
    // Read at the tap and not while rendering, so the limits are still right if the editor stays
    // open past midnight.
    const today = CalendarDay.ofInstant(now())
    const tomorrow = CalendarDay.addDays(today, 1)
    // A capsule must lie in the future: its picker runs from tomorrow to 36,500 days after today,
    // about 100 years, and starts at tomorrow whatever date the entry has. For other entries today
    // is the last day, and the picker starts at the entry's date. On 10 May a capsule can thus be
    // set to 11 May at the earliest, and another entry to 10 May at the latest.
    const days = isCapsule
      ? { initialDate: tomorrow, lowerDate: tomorrow, upperDate: CalendarDay.addDays(today, 36_500) }
      : { initialDate: date, lowerDate: TimeHelper.defaultMinDate, upperDate: today }
    const picker = <AppDatePicker {...days} />
    const picked = await NavigationHelper.showAttached<CalendarDay>(title, picker, { tag: '/EditDatePicker' })
    // Closing the picker without a choice keeps the date.
    if (picked) info.changeDate(picked)
  }
  return (
    <Title className={styles.date} onTap={pick}>
      {TimeHelper.formatYMD(date)}
      <CaretDownIcon size={13} weight="bold" />
    </Title>
  )
}

function TimeTitle() {
  const info = useNotifier(diaryEditInfoProvider)
  const time = useWatch(diaryEditInfoProvider, (diary) => diary?.time)
  const twentyFour = useWatch(diaryConfigStateProvider, (config) => config.twentyFour)
  if (!time) return null
  const pick = async (title: HTMLElement) => {
    // getHours and getMinutes use the device's time zone, so the picker starts at local time.
    const clock = new Date(time)
    // The hour counts from 0 to 23 whatever twentyFour says, since that setting is used here just
    // for the title's text. For 9:05 in the evening the picker gets hour 21 and minute 5.
    const picker = <EditTimePicker initialTime={{ hour: clock.getHours(), minute: clock.getMinutes() }} />
    const picked = await NavigationHelper.showAttached<TimeOfDay>(title, picker, { tag: '/EditTimePicker' })
    if (picked) info.changeTime(picked)
  }
  return (
    <Title className={styles.time} onTap={pick}>
      {TimeHelper.formatTime(time, twentyFour)}
      <CaretDownIcon size={12} weight="bold" />
    </Title>
  )
}

interface TitleProps {
  readonly className: string | undefined
  /** Called with the element of the tapped date or time. The picker opens attached to that element. */
  readonly onTap: (title: HTMLElement) => void
  readonly children: ReactNode
}

/**
 * Passes on currentTarget, which is the button itself. The event's target could be the small arrow
 * inside it, and the picker would then be attached to the arrow.
 */
function Title({ className, onTap, children }: TitleProps) {
  return (
    <button type="button" className={className} onClick={({ currentTarget }) => onTap(currentTarget)}>
      {children}
    </button>
  )
}
