import { PaletteIcon } from '@phosphor-icons/react/Palette'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { VomoColor } from '#app/theme/vomo_color.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import { S } from '#common/texts/s.ts'
import styles from './seed_color_grid.module.css'

interface Props {
  readonly color: number
  readonly onChanged: (color: number) => void
}

const rainbow = `conic-gradient(${VomoColor.colors.map(({ color }) => ColorExt.toCss(color)).join(', ')})`

/** The named colours, and a way to all others. */
export function SeedColorGrid({ color, onChanged }: Props) {
  const pickAnother = async () => {
    const picked = await NavigationHelper.pickColor(color)
    if (picked !== null) onChanged(picked)
  }
  return (
    <div className={styles.grid} role="radiogroup" aria-label={S.themeColor}>
      {VomoColor.colors.map((each) => (
        <label key={each.name} className={styles.cell}>
          <input
            type="radio"
            name="seed"
            className={styles.radio}
            checked={each.color === color}
            onChange={() => onChanged(each.color)}
          />
          <span className={styles.swatch} style={{ '--swatch': ColorExt.toCss(each.color) }} />
          {each.name}
        </label>
      ))}
      <button type="button" className={styles.cell} onClick={pickAnother}>
        <span className={styles.swatch} style={{ background: rainbow }}>
          <PaletteIcon size={44} color="white" />
        </span>
        {S.custom}
      </button>
    </div>
  )
}
