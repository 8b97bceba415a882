/*
 * Lets the user pick a colour by picker, pasted text or saved swatch, and returns it through the
 * navigation when confirmed. All three ways, and undo, go through `setColor`, which keeps the
 * shown colour and the caller's live preview in step. The swatches are held in state for drawing
 * and passed to `cacheColors` on each change.
 */
import { ArrowCounterClockwiseIcon } from '@phosphor-icons/react/ArrowCounterClockwise'
import { ClipboardTextIcon } from '@phosphor-icons/react/ClipboardText'
import { useState } from 'react'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { ColorHelper } from '#app/theme/theme_from_seed_color/color_helper.ts'
import {
  AppCircleSecondaryView,
  AppClearView,
  AppConfirmView,
} from '#app/widgets/buttons/app_circle_button.tsx'
import { VomoAppColorPicker } from '#app/widgets/colour/hue_and_opacity_only/vomo_app_color_picker.tsx'
import { HueRingPicker } from '#app/widgets/colour/hue_ring_picker.tsx'
import { AppSwatchLibrary } from '#app/widgets/colour/saved_colors/app_swatch_library.tsx'
import { S } from '#common/texts/s.ts'
import styles from './app_color_dialog.module.css'
import { cacheColors } from './saved_swatches/cache_colors.ts'

interface Props {
  readonly color: number
  /** Form of the colour picker: two sliders for tag colours, or a hue ring for any colour. */
  readonly look: 'sliders' | 'ring'
  /** Called with each colour that the user tries before confirming. */
  readonly onTurn?: (color: number) => void
}

/** Colour picker that returns the colour that the user confirms. */
export function AppColorDialog({ color: initial, look, onTurn }: Props) {
  const [color, show] = useState(initial)
  // The function itself is passed, not its result, so React reads the saved swatches only on the
  // first render.
  const [swatches, setSwatches] = useState(cacheColors.read)
  const setColor = (next: number) => {
    show(next)
    onTurn?.(next)
  }
  const paste = async () => {
    // Surrounding spaces or line breaks from copying are removed before parsing. Text that gives
    // no colour yields null, and the current colour stays.
    const pasted = ColorHelper.stringToColor((await ClipboardHelper.readContent()).trim())
    if (pasted !== null) setColor(pasted)
  }
  // Both pickers are used with the same two props, so the rest of the dialog doesn't depend on
  // which one is shown.
  const Picker = look === 'ring' ? HueRingPicker : VomoAppColorPicker
  // Confirming pops with the colour, while the clear button pops without a value and doesn't call
  // `onTurn`. A caller that has applied the tried colours must therefore restore its own when no
  // value comes back.
  return (
    <div className={styles.panel}>
      <ScreenReaderTitle text={S.color} />
      <div className={styles.actions}>
        <AppClearView onTap={() => NavigationHelper.pop()} />
        {look === 'ring' && (
          <AppCircleSecondaryView icon={ClipboardTextIcon} label={S.pasteColor} onTap={paste} />
        )}
        <AppCircleSecondaryView
          icon={ArrowCounterClockwiseIcon}
          label={S.undo}
          onTap={() => setColor(initial)}
        />
        <AppConfirmView onTap={() => NavigationHelper.pop(color)} />
      </div>
      <Picker color={color} onColorChanged={setColor} />
      <div className={`${styles.swatches} ${styles[look]}`} data-short={onTurn !== undefined}>
        <AppSwatchLibrary
          swatches={swatches}
          currentColor={color}
          onSelect={setColor}
          onSwatchesChanged={(changed) => {
            // The state redraws the library at once, and the cache is what the next opening of the
            // dialog reads from.
            setSwatches(changed)
            cacheColors.write(changed)
          }}
        />
      </div>
    </div>
  )
}
