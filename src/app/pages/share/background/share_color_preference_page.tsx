/*
 * Edits the gradient settings of shared pictures: a switch, the opacity of the cards and the main
 * colour. Each control writes straight to the share config, which the picture's background watches
 * too, so the sheet has no confirm step and returns no result. CardOpacitySlider reads and writes
 * that same config itself and therefore needs no props here.
 */
import { useLayer } from '#app/layers/layer_context.ts'
import { CardOpacitySlider } from '#app/pages/share/card_opacity_slider.tsx'
import styles from '#app/pages/share/shown_details/share_preference_page.module.css'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import { activeThemeProvider } from '#app/theme/active_theme.ts'
import { VomoColor } from '#app/theme/preset_seed_colors.ts'
import { ColorChoices } from '#app/widgets/colour/color_choices.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { S } from '#common/texts/s.ts'

/** Sheet with background settings for shared pictures. The picture above the sheet changes at once. */
export function ShareColorPreferencePage() {
  // The two settings are changed separately: choosing a colour passes on just gradientColor and
  // leaves the switch to its own handler.
  const { useGradient, gradientColor } = useWatch(shareConfigStateProvider)
  const config = useNotifier(shareConfigStateProvider)
  const themeColor = useWatch(activeThemeProvider, ({ primary }) => primary)
  // The id comes from the surrounding layer, and the heading has to carry it so that a reference
  // to titleId finds this text.
  const { titleId } = useLayer()
  return (
    <>
      <header className={styles.head}>
        <h2 id={titleId}>{S.gradientSettings}</h2>
      </header>
      <AppSection>
        <AppSwitchListTile
          title={S.useGradient}
          value={useGradient}
          onChanged={(value) => config.change('useGradient', value)}
        />
      </AppSection>
      <AppSection header={S.shareCardOpacityHint}>
        <CardOpacitySlider />
      </AppSection>
      <AppSection header={S.gradientMainColor}>
        <ColorChoices
          label={S.gradientMainColor}
          colors={VomoColor.shareColors}
          themeColor={themeColor}
          color={gradientColor}
          onChosen={(color) => config.change('gradientColor', color)}
        />
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}
