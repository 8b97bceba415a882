import type { ReactNode } from 'react'
import type { FontPreference } from '#common/records/themes/font_preference.ts'
import type { ThemeColor } from '#common/records/themes/theme_color.ts'
import styles from './app_theme.module.css'
import type { ThemeData } from './theme_data.ts'
import { ThemeHelper } from './theme_helper.ts'
import { fontProperties, themeAttributes, themeProperties } from './theme_properties.ts'
import { useFontFile } from './use_font_file.ts'

interface Props {
  /** The theme that somebody has made, or what the diary is drawn with. */
  readonly theme: ThemeColor | ThemeData
  /** Left out, the letters stay those in force. */
  readonly font?: FontPreference
  readonly children: ReactNode
}

/** A part of a page in a theme of its own, as a preview. Around it stays the one in force. */
export function AppTheme({ theme, font, children }: Props) {
  useFontFile(font)
  const data = 'isCustom' in theme ? theme : ThemeHelper.themeDataFromThemeColor(theme)
  return (
    <div
      className={styles.scope}
      {...themeAttributes(data)}
      style={{ ...themeProperties(data), ...(font && fontProperties(font)) }}
    >
      {children}
    </div>
  )
}
