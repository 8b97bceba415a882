import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { shareConfigStateProvider } from '#app/state/preferences/share_config_state.ts'
import { AppSlider } from '#app/widgets/fields/app_slider.tsx'
import { S } from '#common/texts/s.ts'
import styles from './share_preference_page.module.css'

/** Of so many steps is a card from clear to solid. */
const steps = 100

/** How much the cards of a picture cover the gradient behind them. */
export function CardAlpha() {
  const cardAlpha = useWatch(shareConfigStateProvider, (config) => config.cardAlpha)
  const config = useNotifier(shareConfigStateProvider)
  return (
    <div className={styles.alpha}>
      <AppSlider
        label={S.shareCardOpacityHint}
        min={0}
        max={steps}
        value={Math.round(cardAlpha * steps)}
        onChanged={(step) => config.change('cardAlpha', step / steps)}
      />
      <output>{cardAlpha}</output>
    </div>
  )
}
