import type { DayMs } from '#common/time/day_ms.ts'
import type { TimeOfDay } from '#common/time/time_of_day.ts'
import type { Answer } from './answer.ts'

/** The questions that any page may ask. `root/dialogs.tsx` has their views. */
export interface Dialogs {
  /** True after the confirm button, false after the cancel button. */
  showWarn(dialog: AppDialogProps): Answer<boolean>
  showThreeButtonsWarn(dialog: AppThreeButtonsDialogProps): Answer<AppDialogClickAction>
  /** False after its one button. */
  showGotWarn(dialog: AppGotDialogProps): Answer<boolean>
  showEditDialog(dialog: EditDialogProps): Answer<string>
  goEditOrCreatePage(dialog: Omit<EditDialogProps, 'look'>): Answer<string>
  pickImage(): Answer<ImageSource>
  showAppDatePicker(picker: AppDatePickerProps): Answer<DayMs>
  selectTime(initialTime: TimeOfDay): Answer<TimeOfDay>
  selectMonth(month: number): Answer<number>
  selectYear(year: number): Answer<number>
}

export interface AppDialogProps {
  /** Something whole is gone after the confirm button. */
  readonly isLoss?: boolean
  readonly title?: string
  readonly content?: string
  readonly confirm?: string
  readonly cancel?: string
  readonly onConfirm?: () => void
  readonly onCancel?: () => void
}

export type AppGotDialogProps = Omit<AppDialogProps, 'cancel' | 'onCancel'>

export interface AppThreeButtonsDialogProps {
  readonly title: string
  readonly content: string
  readonly confirm: string
  readonly warn: string
  readonly cancel?: string
  readonly onConfirm?: () => void
  readonly onWarn?: () => void
  readonly onCancel?: () => void
}

/** The button with which a dialog of three was closed. */
export type AppDialogClickAction = 'cancel' | 'confirm' | 'warn'

export interface EditDialogProps {
  readonly text: string
  readonly hint: string
  readonly multiline?: boolean
  /** A note is sent, a name is only confirmed. */
  readonly look?: 'note' | 'name'
  /** Says what is wrong with a text; then the dialog stays open. */
  readonly complain?: (text: string) => string | undefined
}

export type ImageSource = 'album' | 'link' | 'none'

export interface AppDatePickerProps {
  readonly initialDate: DayMs
  /** The last day that can be chosen. */
  readonly upperDate: DayMs
  readonly lowerDate?: DayMs
}
