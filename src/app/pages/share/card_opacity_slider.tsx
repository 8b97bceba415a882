import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import { AppSlider } from '#app/widgets/fields/app_slider.tsx'
import { S } from '#common/texts/s.ts'
import styles from './shown_details/share_preference_page.module.css'

/** Number of steps of the slider between a transparent and an opaque entry card. */
const opacitySteps = 100

/** Slider for the opacity of the entry cards in a shared picture. */
export function CardOpacitySlider() {
  const cardAlpha = useWatch(shareConfigStateProvider, (config) => config.cardAlpha)
  const config = useNotifier(shareConfigStateProvider)
  return (
    <div className={styles.alpha}>
      <AppSlider
        label={S.shareCardOpacityHint}
        min={0}
        max={opacitySteps}
        value={Math.round(cardAlpha * opacitySteps)}
        onChanged={(step) => config.change('cardAlpha', step / opacitySteps)}
      />
      <output>{cardAlpha}</output>
    </div>
  )
}
