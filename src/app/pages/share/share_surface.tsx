import type { ReactNode } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import { activeThemeProvider } from '#app/theme/active_theme.ts'
import { AppTheme } from '#app/theme/app_theme.tsx'
import { ColorHelper } from '#app/theme/color_helper.ts'
import { PreviewedHomeBg } from '#app/theme/home_bg.ts'
import { ShareConfig } from '#common/records/preferences/share_config.ts'
import type { FontPreference } from '#common/records/themes/font_preference.ts'
import { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import styles from './share_surface.module.css'

interface Props {
  readonly font: FontPreference
  /** Whether the gradient shines through the cards. */
  readonly hasGlass?: boolean
  readonly children: ReactNode
}

/** That of the home page stays at home. */
const noPicture = HomeBackgroundConfig.of({})

/** What the cards of a picture lie on: the page's colour or a gradient. A turn of its sliders draws no card anew. */
export function ShareSurface({ font, hasGlass = true, children }: Props) {
  const theme = useWatch(activeThemeProvider)
  const config = useWatch(shareConfigStateProvider)
  const { useGradient, cardAlpha } = config
  const [from, to] = ShareConfig.gradientColors(config)
  // A gradient is pale at night, too.
  const isTooDark = useGradient && theme.darkMode
  return (
    <AppTheme theme={isTooDark ? ColorHelper.generateColor(false, theme.primary) : theme} font={font}>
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
