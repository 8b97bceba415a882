import { useEffect } from 'react'
import { Font, type FontPreference } from '#common/records/themes/font_preference.ts'
import { FontHelper } from './font_helper.ts'

/** For a view in other letters than those in force: nobody may have loaded their file yet. */
export function useFontFile(font: FontPreference | undefined): void {
  const file = font && Font.isFileFont(font) ? font.fontName : undefined
  useEffect(() => {
    if (file !== undefined) void FontHelper.loadFont(file)
  }, [file])
}
