/*
 * Two toolbar buttons, for the colour of the text and of its background. Both share the same pair
 * of handler factories, which differ only in the format name: a tap asks for a colour and stores
 * it, a long press removes the format.
 */
import { PaintBucketIcon } from '@phosphor-icons/react/PaintBucket'
import { PaletteIcon } from '@phosphor-icons/react/Palette'
import { useSignal } from '#app/layers/use_signal.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { formatBodyColour, parseBodyColour } from '#common/body/body_colour.ts'
import { S } from '#common/texts/s.ts'
import type { EditButton, EditButtonContext } from './edit_button.ts'

type Format = 'color' | 'background'

/**
 * The picker starts with this colour if the text has none or one that can't be parsed.
 */
const black = 0xff000000

const change =
  (name: Format) =>
  async ({ editor: { selected } }: EditButtonContext) => {
    const colour = await NavigationHelper.pickColor(parseBodyColour(selected.formats.peek()[name]) ?? black)
    // The result null means that no colour was picked, so the old one stays.
    if (colour !== null) await selected.format(name, formatBodyColour(colour))
  }

const remove =
  (name: Format) =>
  ({ editor: { selected } }: EditButtonContext) =>
    selected.format(name, null)

export const textColorButton: EditButton = {
  id: 'textColor',
  icon: PaletteIcon,
  label: () => S.editorTextColor,
  useButtonState: ({ editor }) => ({ isSet: useSignal(editor.selected.formats).color !== undefined }),
  onTap: change('color'),
  onLongPress: remove('color'),
}

export const backgroundColorButton: EditButton = {
  id: 'backgroundColor',
  icon: PaintBucketIcon,
  label: () => S.editorBackgroundColor,
  useButtonState: ({ editor }) => ({ isSet: useSignal(editor.selected.formats).background !== undefined }),
  onTap: change('background'),
  onLongPress: remove('background'),
}
