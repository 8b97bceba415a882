import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { DotsThreeIcon } from '@phosphor-icons/react/DotsThree'
import { memo } from 'react'
import { DiaryCardCell } from '#app/cards/diary_card_cell.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { backgroundOfTheme, homeBgProvider, PreviewedHomeBg } from '#app/theme/home_bg.ts'
import { AppTheme } from '#app/theme/scoped_theme/app_theme.tsx'
import { vomoFontConfigProvider } from '#app/theme/user_fonts/chosen_font.ts'
import { HomeCommonFloating } from '#app/widgets/page/floating_buttons/home_common_floating.tsx'
import { HomeBackground } from '#app/widgets/page/home_background.tsx'
import { HomeTopBarPreview } from '#app/widgets/page/home_top_bar_preview.tsx'
import { AppUserAvatar } from '#app/widgets/pictures/app_user_avatar.tsx'
import { previewEntry } from '#common/records/entries/settings_preview_entries.ts'
import { ThemeFont } from '#common/records/themes/describe_theme_font.ts'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { S } from '#common/texts/s.ts'
import styles from './theme_preview.module.css'

/** Shows how the home page looks in a theme. The theme may change often, for example while the user moves a colour slider. */
export function SettingsCustomThemePreviewPage({ theme }: { readonly theme: ThemeColor }) {
  const ownBackground = useWatch(homeBgProvider)
  const ownFont = useWatch(vomoFontConfigProvider)
  const font = theme.fontConfig ? ThemeFont.toFontPreference(theme.fontConfig) : ownFont
  return (
    <AppTheme theme={theme} font={font}>
      <PreviewedHomeBg value={backgroundOfTheme(theme) ?? ownBackground}>
        <Home />
      </PreviewedHomeBg>
    </AppTheme>
  )
}

/** Sample home page. It takes its colours from the theme around it, so that a changed colour doesn't render it again. */
const Home = memo(() => (
  <div className={styles.page} inert>
    <HomeBackground />
    <HomeTopBarPreview
      leading={
        <div className={styles.avatar}>
          <AppUserAvatar size={32} />
        </div>
      }
      icons={
        <>
          <ArrowsClockwiseIcon size={22} />
          <DotsThreeIcon size={22} weight="bold" />
        </>
      }
    />
    <div className={styles.card}>
      <DiaryCardCell
        diary={previewEntry(S.homeTipAppStorySimple)}
        cardType="timelineTop"
        diariesType="other"
        isFirst
        isLast
      />
    </div>
    <div className={styles.floating}>
      <HomeCommonFloating />
    </div>
  </div>
))
