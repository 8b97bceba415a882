import type { ReactNode } from 'react'
import { ThemeHelper } from '#app/theme/readable_colors/theme_helper.ts'
import type { ThemeData } from '#app/theme/theme_data.ts'
import { fontProperties, themeAttributes, themeProperties } from '#app/theme/theme_properties.ts'
import { useLoadFontFile } from '#app/theme/user_fonts/use_load_font_file.ts'
import type { FontPreference } from '#common/records/themes/font_preference.ts'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import styles from './app_theme.module.css'

interface Props {
  /** A custom theme, or theme colours that were already made readable. */
  readonly theme: ThemeColor | ThemeData
  /** Font of the part of the page that has its own theme. Undefined: the current font. */
  readonly font?: FontPreference
  readonly children: ReactNode
}

/** Shows a part of a page in its own theme, for example a preview. The page around it keeps the current theme. */
export function AppTheme({ theme, font, children }: Props) {
  useLoadFontFile(font)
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
