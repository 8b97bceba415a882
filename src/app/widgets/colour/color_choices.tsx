import { PaletteIcon } from '@phosphor-icons/react/Palette'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { VomoColor } from '#app/theme/vomo_color.ts'
import { CalvorinView } from '#app/widgets/signs/calvorin_view.tsx'
import { ColorExt } from '#common/colour/color_ext.ts'
import { S } from '#common/texts/s.ts'
import styles from './color_choices.module.css'

interface Props {
  /** What gets the colour, for a screen reader. */
  readonly label: string
  readonly colors: readonly VomoColor[]
  /** The colour that the diary has now: it comes first, with its mark. Such a list is small, and does without names. */
  readonly themeColor?: number
  readonly color: number
  /** Hears of every tap, also of one on the colour that is chosen already. */
  readonly onChosen: (color: number) => void
}

const rainbow = `conic-gradient(${VomoColor.colors.map(({ color }) => ColorExt.toCss(color)).join(', ')})`

/** A few colours, and a way to all others. */
export function ColorChoices({ label, colors, themeColor, color, onChosen }: Props) {
  const isSmall = themeColor !== undefined
  const all = isSmall ? [{ name: S.themeColor, color: themeColor }, ...colors] : colors
  // The diary's colour may be one of the others, too.
  const chosen = all.findIndex((each) => each.color === color)
  const pickAnother = async () => {
    const picked = await NavigationHelper.pickColor(color)
    if (picked !== null) onChosen(picked)
  }
  return (
    <div className={styles.grid} role="radiogroup" aria-label={label} data-small={isSmall}>
      {all.map((each, index) => (
        <label key={each.name} className={styles.cell}>
          <input
            type="radio"
            name={label}
            className={styles.radio}
            aria-label={each.name}
            checked={index === chosen}
            readOnly
            onClick={() => onChosen(each.color)}
          />
          <span className={styles.swatch} style={{ '--swatch': ColorExt.toCss(each.color) }}>
            {isSmall && index === 0 && <CalvorinView size={18} color="white" />}
          </span>
          {!isSmall && each.name}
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
