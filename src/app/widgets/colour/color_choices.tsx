import { PaletteIcon } from '@phosphor-icons/react/Palette'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { VomoColor } from '#app/theme/preset_seed_colors.ts'
import { CalvorinView } from '#app/widgets/comma_shaped_app_logo/calvorin_view.tsx'
import { ColorExt } from '#common/colour/color_ext.ts'
import { S } from '#common/texts/s.ts'
import styles from './color_choices.module.css'

interface Props {
  /** Says for screen readers what the user chooses a colour for. The text isn't visible. */
  readonly label: string
  readonly colors: readonly VomoColor[]
  /**
   * The current theme colour. If it is given, the list of colours is smaller, shows no names, and begins with this colour,
   * marked by the app's logo.
   */
  readonly themeColor?: number
  readonly color: number
  /** Called with the colour that the user taps, even if it is already chosen. */
  readonly onChosen: (color: number) => void
}

const rainbow = `conic-gradient(${VomoColor.colors.map(({ color }) => ColorExt.toCss(color)).join(', ')})`

/** A few colours, and a button that opens the colour picker for all others. */
export function ColorChoices({ label, colors, themeColor, color, onChosen }: Props) {
  const isSmall = themeColor !== undefined
  const choices = isSmall ? [{ name: S.themeColor, color: themeColor }, ...colors] : colors
  // The theme colour may also be one of `colors`. Only the first of the two is then marked as chosen.
  const chosenIndex = choices.findIndex((choice) => choice.color === color)
  const pickAnother = async () => {
    const picked = await NavigationHelper.pickColor(color)
    if (picked !== null) onChosen(picked)
  }
  return (
    <div className={styles.grid} role="radiogroup" aria-label={label} data-small={isSmall}>
      {choices.map((choice, index) => (
        <label key={choice.name} className={styles.cell}>
          <input
            type="radio"
            name={label}
            className={styles.radio}
            aria-label={choice.name}
            checked={index === chosenIndex}
            readOnly
            onClick={() => onChosen(choice.color)}
          />
          <span className={styles.swatch} style={{ '--swatch': ColorExt.toCss(choice.color) }}>
            {isSmall && index === 0 && <CalvorinView size={18} color="white" />}
          </span>
          {!isSmall && choice.name}
        </label>
      ))}
      <button type="button" className={styles.cell} aria-label={S.custom} onClick={pickAnother}>
        <span className={styles.swatch} style={{ background: rainbow }}>
          <PaletteIcon size={isSmall ? 20 : 44} color="white" weight={isSmall ? 'fill' : 'regular'} />
        </span>
        {!isSmall && S.custom}
      </button>
    </div>
  )
}
