import type { ReactNode } from 'react'
import type { FontPreference } from '#common/records/themes/font_preference.ts'
import type { ThemeColor } from '#common/records/themes/theme_color.ts'
import styles from './app_theme.module.css'
import { ThemeHelper } from './theme_helper.ts'
import { fontProperties, themeAttributes, themeProperties } from './theme_properties.ts'
import { useFontFile } from './use_font_file.ts'

interface Props {
  readonly themeColor: ThemeColor
  /** Left out, the letters stay those in force. */
  readonly font?: FontPreference
  readonly children: ReactNode
}

/** A part of a page in a theme of its own, as a preview. Around it stays the one in force. */
export function AppTheme({ themeColor, font, children }: Props) {
  useFontFile(font)
  const theme = ThemeHelper.themeDataFromThemeColor(themeColor)
  return (
    <div
      className={styles.scope}
      {...themeAttributes(theme)}
      style={{ ...themeProperties(theme), ...(font && fontProperties(font)) }}
    >
      {children}
    </div>
  )
}
