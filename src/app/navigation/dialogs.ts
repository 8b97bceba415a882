import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { TimeOfDay } from '#common/time/time_helper.ts'
import type { LayerResult } from './layer_result.ts'

/**
 * Functions that open common dialogs, such as a question or a date picker, on any page. `root/dialog_components.tsx` has the
 * dialogs themselves.
 */
export interface Dialogs {
  /** Asks the user to confirm or cancel something. Returns true for the confirm button and false for the cancel button. */
  showWarn(dialog: AppDialogProps): LayerResult<boolean>
  showThreeButtonsWarn(dialog: AppThreeButtonsDialogProps): LayerResult<AppDialogClickAction>
  /** Shows a message with a single button. Returns false when the user taps it. */
  showGotWarn(dialog: AppGotDialogProps): LayerResult<boolean>
  showEditDialog(dialog: EditDialogProps): LayerResult<string>
  goEditOrCreatePage(dialog: Omit<EditDialogProps, 'look'>): LayerResult<string>
  pickImage(): LayerResult<ImageSource>
  showAppDatePicker(picker: AppDatePickerProps): LayerResult<CalendarDay>
  selectTime(initialTime: TimeOfDay): LayerResult<TimeOfDay>
  selectMonth(month: number): LayerResult<number>
  selectYear(year: number): LayerResult<number>
}

export interface AppDialogProps {
  /** Whether the confirm button deletes something important. It is then red. */
  readonly isDestructive?: boolean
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

/** The button with which a dialog with three buttons was closed. */
export type AppDialogClickAction = 'cancel' | 'confirm' | 'warn'

export interface EditDialogProps {
  readonly text: string
  readonly hint: string
  readonly multiline?: boolean
  /** Decides the icon of the dialog's confirm button: a paper plane to send a note, or a check mark to confirm a name. */
  readonly look?: 'note' | 'name'
  /**
   * Returns what is wrong with the text that the user has entered, or undefined if it is valid. An invalid text keeps the
   * dialog open.
   */
  readonly validate?: (text: string) => string | undefined
}

export type ImageSource = 'album' | 'link' | 'none'

export interface AppDatePickerProps {
  readonly initialDate: CalendarDay
  /** The last day that the user can choose in the date picker. */
  readonly upperDate: CalendarDay
  readonly lowerDate?: CalendarDay
}
