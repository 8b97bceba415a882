import { EraserIcon } from '@phosphor-icons/react/Eraser'
import { useState } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppCircleSecondaryView, AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { AppSlider } from '#app/widgets/fields/app_slider.tsx'
import { S } from '#common/texts/s.ts'
import styles from './tools.module.css'

export const fontSelectorPageName = '/fontSelector'

interface Props {
  readonly size: number
  /** Called while the slider moves, so that the text changes at once. */
  readonly onChanged: (size: number) => void
}

/** Slider for the font size. Its result is 0 if the user removes the size from the text. */
export function FontSlider({ size: initial, onChanged }: Props) {
  const [size, setSize] = useState(initial)
  const change = (next: number) => {
    setSize(next)
    onChanged(next)
  }
  const close = (result: number) => NavigationHelper.dismissTopDialog(fontSelectorPageName, result)
  return (
    <div className={styles.slider}>
      <ScreenReaderTitle text={S.editorFontSize} />
      <AppCircleSecondaryView icon={EraserIcon} label={S.clear} onTap={() => close(0)} />
      <AppSlider label={S.editorFontSize} min={10} max={40} value={size} onChanged={change} />
      <span className={styles.value}>{size}</span>
      <AppConfirmView onTap={() => close(size)} />
    </div>
  )
}
