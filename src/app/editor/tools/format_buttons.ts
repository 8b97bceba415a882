/*
 * Builds the toolbar buttons for lists, headings, alignment and simple text styles from one table.
 * Each row of the table names a format and the value that its button stands for. All buttons share
 * one rule, which decides both whether the button is highlighted and whether a tap sets or removes
 * the format, so the two can't disagree. A new format of this kind needs only a new row.
 */
import type { Icon } from '@phosphor-icons/react'
import { CheckSquareIcon } from '@phosphor-icons/react/CheckSquare'
import { ListBulletsIcon } from '@phosphor-icons/react/ListBullets'
import { ListNumbersIcon } from '@phosphor-icons/react/ListNumbers'
import { QuotesIcon } from '@phosphor-icons/react/Quotes'
import { TextAlignCenterIcon } from '@phosphor-icons/react/TextAlignCenter'
import { TextAlignJustifyIcon } from '@phosphor-icons/react/TextAlignJustify'
import { TextAlignLeftIcon } from '@phosphor-icons/react/TextAlignLeft'
import { TextAlignRightIcon } from '@phosphor-icons/react/TextAlignRight'
import { TextBIcon } from '@phosphor-icons/react/TextB'
import { TextHOneIcon } from '@phosphor-icons/react/TextHOne'
import { TextHThreeIcon } from '@phosphor-icons/react/TextHThree'
import { TextHTwoIcon } from '@phosphor-icons/react/TextHTwo'
import { TextItalicIcon } from '@phosphor-icons/react/TextItalic'
import { TextStrikethroughIcon } from '@phosphor-icons/react/TextStrikethrough'
import { TextUnderlineIcon } from '@phosphor-icons/react/TextUnderline'
import { useSignal } from '#app/layers/use_signal.ts'
import { S } from '#common/texts/s.ts'
import { boldInsteadOfFilledIcon } from './bold_instead_of_filled_icon.tsx'
import type { EditButton } from './edit_button.ts'

/**
 * Several rows may share a name, such as the three headings. They then differ in their value.
 */
type Row = readonly [icon: Icon, label: () => string, name: string, value: string | number | true]

/** Icon, label, stored name and stored value of each text format. */
const formats = {
  todo: [CheckSquareIcon, () => S.editorTodo, 'list', 'unchecked'],
  orderedList: [ListNumbersIcon, () => S.editorOrderList, 'list', 'ordered'],
  unorderedList: [ListBulletsIcon, () => S.editorUnOrderList, 'list', 'bullet'],
  bold: [TextBIcon, () => S.editorBold, 'bold', true],
  strikethrough: [TextStrikethroughIcon, () => S.strikethrough, 'strike', true],
  underline: [TextUnderlineIcon, () => S.editorUnderline, 'underline', true],
  italic: [TextItalicIcon, () => S.editorItalic, 'italic', true],
  blockQuote: [QuotesIcon, () => S.editorBlockQuote, 'blockquote', true],
  h1: [TextHOneIcon, () => S.editorH1, 'header', 1],
  h2: [TextHTwoIcon, () => S.editorH2, 'header', 2],
  h3: [TextHThreeIcon, () => S.editorH3, 'header', 3],
  alignLeft: [TextAlignLeftIcon, () => S.editorAlignLeft, 'align', 'left'],
  alignCenter: [TextAlignCenterIcon, () => S.editorAlignCenter, 'align', 'center'],
  alignRight: [TextAlignRightIcon, () => S.editorAlignRight, 'align', 'right'],
  alignJustify: [TextAlignJustifyIcon, () => S.editorAlignJustify, 'align', 'justify'],
} satisfies Record<string, Row>

/**
 * The exact ids are known here because the table is checked by `satisfies` instead of being
 * annotated as a record, which would widen them to any string.
 */
type FormatId = keyof typeof formats

/** Buttons that set a format of the selected text, or remove it if the text has it already. */
export const formatButtons = Object.fromEntries(
  Object.entries<Row>(formats).map(([id, row]) => [id, formatButton(id, row)]),
) as Readonly<Record<FormatId, EditButton>>

/**
 * Makes a button that works as a switch. In a line with header 1, the button with value 2 isn't
 * active, so a tap sets header 2; a second tap finds 2 and passes null, which removes the heading.
 */
function formatButton(id: string, [icon, label, name, value]: Row): EditButton {
  // The button for to-do items is also highlighted when the cursor is in a completed to-do item.
  const isActive = (current: unknown) => current === value || (value === 'unchecked' && current === 'checked')
  return {
    id,
    icon: boldInsteadOfFilledIcon(icon),
    label,
    // Subscribes to the formats, so the highlight follows the selection. The tap handler runs
    // outside of rendering and therefore only peeks.
    useButtonState: ({ editor }) => ({ isSet: isActive(useSignal(editor.selected.formats)[name]) }),
    onTap: ({ editor: { selected } }) =>
      selected.format(name, isActive(selected.formats.peek()[name]) ? null : value),
  }
}
