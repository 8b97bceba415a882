/*
 * Edits a copy of the given font, with the settings above and a preview below that share the same
 * state. The confirm button closes the sheet with the edited font, and the clear button closes it
 * without a value, so the edits are dropped. The font itself is not saved here.
 */
import { useState } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { FontPreview } from '#app/pages/fonts/font_preview.tsx'
import { FontSettings } from '#app/pages/fonts/font_settings.tsx'
import styles from '#app/pages/fonts/fonts.module.css'
import { AppClearView, AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import type { FontPreference } from '#common/records/themes/font_preference.ts'
import { S } from '#common/texts/s.ts'

/** Sheet to choose the font for a single shared picture. */
export function FontInfoSelectorDialog({ font: opened }: { readonly font: FontPreference }) {
  // The prop is just the starting value. A later change of it does not overwrite what the user has
  // set.
  const [font, setFont] = useState(opened)
  return (
    <>
      <ScreenReaderTitle text={S.font} />
      <div className={styles.actions}>
        <AppClearView onTap={() => NavigationHelper.pop()} />
        <AppConfirmView onTap={() => NavigationHelper.pop(font)} />
      </div>
      <FontSettings font={font} onChanged={setFont} />
      <FontPreview font={font} />
      <AppSafeBottomSpace />
    </>
  )
}
