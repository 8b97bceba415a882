/*
 * Draws a sample entry with the style of the given font, so a new `font` prop shows its size and
 * spacing in the next render. The entry is inert and cannot be opened from here.
 */
import { useState } from 'react'
import { DiaryCardCell } from '#app/cards/diary_card_cell.tsx'
import { fontProperties } from '#app/theme/theme_properties.ts'
import { useLoadFontFile } from '#app/theme/user_fonts/use_load_font_file.ts'
import { previewEntry } from '#common/records/entries/settings_preview_entries.ts'
import type { FontPreference } from '#common/records/themes/font_preference.ts'
import { S } from '#common/texts/s.ts'
import styles from './fonts.module.css'

/** Shows a sample entry in the font that the user is choosing. */
export function FontPreview({ font }: { readonly font: FontPreference }) {
  // Kept in state so that moving a slider restyles the same entry instead of building a new one
  // each time.
  const [diary] = useState(() => previewEntry(S.homeTipAppStorySimple))
  useLoadFontFile(font)
  return (
    <div className={styles.example} style={fontProperties(font)} inert>
      <DiaryCardCell diary={diary} cardType="card" diariesType="other" isLast />
    </div>
  )
}
