/*
 * Draws a sheet's heading under the `titleId` of the surrounding layer. Use it at most once per
 * layer, since an id must be unique in the page.
 */
import { useLayer } from '#app/layers/layer_context.ts'
import { NarrowColonText } from '#app/widgets/narrow_colon_text.tsx'
import styles from './app_bottom_popup_title.module.css'

interface Props {
  readonly title: string
  readonly align?: 'start' | 'center'
}

/** The title in the first line of a sheet. */
export function AppBottomPopupTitle({ title, align = 'center' }: Props) {
  const { titleId } = useLayer()
  return (
    <h2 id={titleId} className={styles.title} data-align={align}>
      <NarrowColonText text={title} />
    </h2>
  )
}
