import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { S } from '#common/texts/s.ts'
import { SettingsCustomThemePreviewPage } from './settings_custom_theme_preview_page.tsx'
import styles from './theme_preview.module.css'

/** Full-screen preview of a theme. A tap anywhere closes it. */
export function ThemePreviewPage({ theme }: { readonly theme: ThemeColor }) {
  return (
    <>
      <SettingsCustomThemePreviewPage theme={theme} />
      <button
        type="button"
        className={styles.back}
        aria-label={S.back}
        onClick={() => NavigationHelper.maybePop()}
      />
    </>
  )
}
