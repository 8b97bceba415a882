/*
 * Draws a sample entry with the style of the given font and loads the font's file if it has one.
 * The entry is inert, so it takes neither taps nor focus.
 */
import { useEffect, useState } from 'react'
import { DiaryCardCell } from '#app/cards/diary_card_cell.tsx'
import { FontHelper } from '#app/theme/font_helper.ts'
import { fontProperties } from '#app/theme/theme_properties.ts'
import { sampleDiary } from '#common/records/entries/sample_diary.ts'
import { Font, type FontPreference } from '#common/records/themes/font_preference.ts'
import { S } from '#common/texts/s.ts'
import styles from './fonts.module.css'

/** An entry in the letters that are being chosen. */
export function FontExample({ font }: { readonly font: FontPreference }) {
  // The initializer runs at the first render only, so the same entry stays while the font changes.
  const [diary] = useState(() => sampleDiary(S.homeTipAppStorySimple))
  // The effect depends on this name and not on the font object, so a change of size or spacing
  // does not start another load.
  const file = Font.isFileFont(font) ? font.fontName : ''
  useEffect(() => {
    if (file !== '') void FontHelper.loadFont(file)
  }, [file])
  return (
    <div className={styles.example} style={fontProperties(font)} inert>
      <DiaryCardCell diary={diary} cardType="card" diariesType="other" isLast />
    </div>
  )
}
