/*
 * Draws a sheet's heading with the layer's `titleId`, by which `AppSection` labels a radio group
 * without a header, such as the one in `showChoiceSheet`.
 */
import { useLayer } from '#app/layers/layer_context.ts'
import { NarrowFullWidthColons } from '#app/widgets/narrow_full_width_colons.tsx'
import styles from './sheet_title.module.css'

interface Props {
  readonly title: string
  readonly align?: 'start' | 'center'
}

/** The title in the first line of a sheet. */
export function AppBottomPopupTitle({ title, align = 'center' }: Props) {
  const { titleId } = useLayer()
  return (
    <h2 id={titleId} className={styles.title} data-align={align}>
      <NarrowFullWidthColons text={title} />
    </h2>
  )
}
