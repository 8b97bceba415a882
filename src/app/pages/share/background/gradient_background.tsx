import type { ReactNode } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import { activeThemeProvider } from '#app/theme/active_theme.ts'
import { PreviewedHomeBg } from '#app/theme/home_bg.ts'
import { AppTheme } from '#app/theme/scoped_theme/app_theme.tsx'
import { ColorHelper } from '#app/theme/theme_from_seed_color/color_helper.ts'
import { ShareConfig } from '#common/records/preferences/share_config.ts'
import type { FontPreference } from '#common/records/themes/font_preference.ts'
import { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import styles from './gradient_background.module.css'

interface Props {
  readonly font: FontPreference
  /** Whether the entry cards may be transparent, so that the gradient is visible through them. */
  readonly hasGlass?: boolean
  readonly children: ReactNode
}

/** The home page's background picture isn't used in shared pictures. */
const noPicture = HomeBackgroundConfig.of({})

/**
 * Background of a shared picture: the page's colour or a gradient. CSS variables set its colours, so that moving a slider
 * doesn't render the entry cards again.
 */
export function GradientBackground({ font, hasGlass = true, children }: Props) {
  const theme = useWatch(activeThemeProvider)
  const config = useWatch(shareConfigStateProvider)
  const { useGradient, cardAlpha } = config
  const [from, to] = ShareConfig.gradientColors(config)
  // Gradients always have light colours, so they need a light theme.
  const needsLightTheme = useGradient && theme.darkMode
  return (
    <AppTheme theme={needsLightTheme ? ColorHelper.generateColor(false, theme.primary) : theme} font={font}>
      <div
        className={styles.surface}
        data-gradient={useGradient}
        style={
          useGradient
            ? { '--from': from, '--to': to, ...(hasGlass && { '--card-alpha': `${cardAlpha * 100}%` }) }
            : undefined
        }
      >
        <PreviewedHomeBg value={noPicture}>{children}</PreviewedHomeBg>
      </div>
    </AppTheme>
  )
}
