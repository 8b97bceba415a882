import { useEffect } from 'react'
import { Font, type FontPreference } from '#common/records/themes/font_preference.ts'
import { FontHelper } from './font_helper.ts'

/** Loads the font of a component that doesn't use the current font, since its file may not be loaded yet. */
export function useLoadFontFile(font: FontPreference | undefined): void {
  const file = font && Font.isFileFont(font) ? font.fontName : undefined
  useEffect(() => {
    if (file !== undefined) void FontHelper.loadFont(file)
  }, [file])
}
