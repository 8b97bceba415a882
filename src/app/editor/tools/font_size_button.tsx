/*
 * Toolbar button that shows the font size of the selected text and opens a slider to change it.
 * While the slider moves, each size goes straight into the text, so the result of the panel
 * matters only when the size is to be removed.
 */
import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import { TextTIcon } from '@phosphor-icons/react/TextT'
import { useSignal } from '#app/layers/use_signal.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { fontConfigProvider } from '#app/theme/user_fonts/font_config.ts'
import { asDouble, numberOf } from '#common/body/lossless_json.ts'
import { S } from '#common/texts/s.ts'
import type { EditButton } from './edit_button.ts'
import { FontSlider, fontSelectorPageName } from './font_size_slider.tsx'
import styles from './tools.module.css'

export const fontSizeButton: EditButton = {
  id: 'fontSize',
  icon: TextTIcon,
  label: () => S.editorFontSize,
  useButtonState({ editor }) {
    const size = numberOf(useSignal(editor.selected.formats).size)
    return {
      customIcon: (
        <span className={styles.size}>
          {size ? Math.trunc(size) : S.fontSizeButton}
          <CaretDownIcon size={14} weight="bold" />
        </span>
      ),
    }
  },
  async onTap({ editor: { selected }, ref }, button) {
    // Because of `||`, a size of 0 also falls back to the configured one. The slider gets whole
    // numbers: 17.5 becomes 17.
    const size = numberOf(selected.formats.peek().size) || ref.read(fontConfigProvider).eventFontSize
    const change = (next: number) => selected.format('size', asDouble(next))
    const panel = <FontSlider size={Math.trunc(size)} onChanged={change} />
    const result = await NavigationHelper.showAttached<number>(button, panel, { tag: fontSelectorPageName })
    // Other results need no step here, as `change` has already applied the size.
    if (result === 0) await selected.format('size', null)
  },
}
