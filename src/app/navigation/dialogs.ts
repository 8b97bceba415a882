import type { DayMs } from '#common/time/day_ms.ts'
import type { TimeOfDay } from '#common/time/time_of_day.ts'
import type { Answer } from './answer.ts'

/** Dialogs that any page can open. Their components are in `root/dialogs.tsx`. */
export interface Dialogs {
  /** Returns true for the confirm button and false for the cancel button. */
  showWarn(dialog: AppDialogProps): Answer<boolean>
  showThreeButtonsWarn(dialog: AppThreeButtonsDialogProps): Answer<AppDialogClickAction>
  /** Returns false for its only button. */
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
  /** Whether the confirm button deletes something important. It is then drawn as a dangerous one. */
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
  /** The icon of the button: a note is sent, a name is confirmed. */
  readonly look?: 'note' | 'name'
  /** Returns what is wrong with a text, if anything. The dialog then stays open. */
  readonly validate?: (text: string) => string | undefined
}

export type ImageSource = 'album' | 'link' | 'none'

export interface AppDatePickerProps {
  readonly initialDate: DayMs
  /** The last day that can be chosen. */
  readonly upperDate: DayMs
  readonly lowerDate?: DayMs
}
