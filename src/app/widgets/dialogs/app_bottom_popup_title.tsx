/*
 * Renders a sheet's heading under the `titleId` of the surrounding layer. A second title in the
 * same layer would repeat that id.
 */
import { useLayer } from '#app/layers/layer_context.ts'
import { ColonText } from '#app/widgets/signs/colon_text.tsx'
import styles from './app_bottom_popup_title.module.css'

interface Props {
  readonly title: string
  readonly align?: 'start' | 'center'
}

/** Names a sheet in its first line. */
export function AppBottomPopupTitle({ title, align = 'center' }: Props) {
  const { titleId } = useLayer()
  return (
    <h2 id={titleId} className={styles.title} data-align={align}>
      <ColonText text={title} />
    </h2>
  )
}
