/*
 * Gathers the buttons defined in the neighbouring modules into one table and looks them up by the
 * id that the panel's order holds. The lookup returns a list for each id, so that the panel can
 * draw a slot with one button and a slot with several in the same way. The button objects are
 * created once, so repeated renders get the same ones.
 */
import type { RichTextButtonId } from '#common/records/preferences/edit_button_config.ts'
import { clearFormatsButton } from './clear_formats_button.ts'
import { backgroundColorButton, textColorButton } from './colour_buttons.ts'
import { dateButton, timeButton } from './date_time_buttons.ts'
import { dividerButton } from './divider_button.tsx'
import type { EditButton } from './edit_button.ts'
import { fontSizeButton } from './font_size_button.tsx'
import { formatButtons } from './format_buttons.ts'
import { redoButton, undoButton } from './history_buttons.ts'
import { indentDecreaseButton, indentIncreaseButton } from './indent_buttons.ts'
import { linkButton } from './link_button.ts'
import { linkCardButton } from './link_card_button.ts'

/**
 * The four alignment buttons share one id, so they must not reach the table as entries of their
 * own.
 */
const { alignLeft, alignCenter, alignRight, alignJustify, ...formats } = formatButtons

/**
 * Because of `Exclude`, an id that is added to `RichTextButtonId` doesn't compile until it has a
 * button here.
 */
const singleButtons: Readonly<Record<Exclude<RichTextButtonId, 'alignment'>, EditButton>> = {
  ...formats,
  date: dateButton,
  time: timeButton,
  divider: dividerButton,
  link: linkButton,
  superLink: linkCardButton,
  fontSize: fontSizeButton,
  textColor: textColorButton,
  backgroundColor: backgroundColorButton,
  indentIncrease: indentIncreaseButton,
  indentDecrease: indentDecreaseButton,
  undo: undoButton,
  redo: redoButton,
  clear: clearFormatsButton,
}

/** Returns the buttons for one id in the panel for text formats. Only "alignment" has several. */
export const richTextButtons = (id: RichTextButtonId): readonly EditButton[] =>
  id === 'alignment' ? [alignLeft, alignCenter, alignRight, alignJustify] : [singleButtons[id]]
