/*
 * Draws one radio button for each layout available for a number of pictures, with a miniature of
 * the layout inside. The stored id is first resolved to a layout, and the button with the resolved
 * id is the one marked as checked. A tap gives haptic feedback and reports the id through
 * `onChange`. No choice is kept here, so the mark moves only when the parent passes a new
 * `selected`.
 */
import { haptics } from '#app/layers/haptics.ts'
import { radioAttributes } from '#app/widgets/buttons/radio_attributes.ts'
import { MediaGroupTemplate } from '#common/pictures/media_group_template.ts'
import { S } from '#common/texts/s.ts'
import styles from './media_group_template_selector.module.css'

interface Props {
  readonly count: number
  /** Id of the media group's current layout. */
  readonly selected: string
  readonly onChange: (id: string) => void
}

/** Lets the user choose the layout of a media group. Shows each layout for `count` pictures as a small sketch. */
export function MediaGroupTemplateSelector({ count, selected, onChange }: Props) {
  const current = MediaGroupTemplate.resolve(selected, count).id
  const choose = (id: string) => {
    haptics.selectionClick()
    onChange(id)
  }
  return (
    <div role="radiogroup" aria-label={S.imageLayout} className={styles.strip}>
      {MediaGroupTemplate.templatesForCount(count).map((template, index) => (
        <button
          key={template.id}
          type="button"
          className={styles.template}
          aria-label={`${S.imageLayout} ${index + 1}`}
          {...radioAttributes(template.id === current)}
          onClick={() => choose(template.id)}
        >
          <Sketch template={template} />
        </button>
      ))}
    </div>
  )
}

function Sketch({ template: { grid, rows } }: { readonly template: MediaGroupTemplate }) {
  if (grid) {
    // CSS wants each row of areas as a quoted string: `['a a', 'b c']` becomes `"a a" "b c"`.
    const gridTemplateAreas = grid.areas.map((row) => `"${row}"`).join(' ')
    // An area that spans several cells repeats its letter but needs only one element, so `['a a',
    // 'b c']` gives a, b and c. This relies on area names of a single character.
    const letters = [...new Set(grid.areas.join('').replaceAll(' ', ''))]
    return (
      <span className={styles.sketch} style={{ gridTemplateColumns: grid.columns, gridTemplateAreas }}>
        {letters.map((letter) => (
          <span key={letter} className={styles.cell} style={{ gridArea: letter }} />
        ))}
      </span>
    )
  }
  // Without a grid, the rows share the height by `flex`: the values 2 and 1 give `2fr 1fr`.
  return (
    <span
      className={styles.sketch}
      style={{ gridTemplateRows: rows.map(({ flex }) => `${flex}fr`).join(' ') }}
    >
      {rows.map(({ weights }, row) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: rows and cells have no other identity
        <span key={row} className={styles.row}>
          {weights.map((weight, cell) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: cells have no other identity
            <span key={cell} className={styles.cell} style={{ flex: weight }} />
          ))}
        </span>
      ))}
    </span>
  )
}
