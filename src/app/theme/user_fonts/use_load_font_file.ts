import { useEffect } from 'react'
import { Font, type FontPreference } from '#common/records/themes/font_preference.ts'
import { FontHelper } from './font_helper.ts'

/**
 * Loads the font file of a component that has its own font, because only the file of the current font is loaded at the start.
 */
export function useLoadFontFile(font: FontPreference | undefined): void {
  const file = font && Font.isFileFont(font) ? font.fontName : undefined
  useEffect(() => {
    if (file !== undefined) void FontHelper.loadFont(file)
  }, [file])
}
