import styles from './narrow_full_width_colons.module.css'

/** Shows a text that may contain a full-width colon (：). In English the colon takes less space. */
export function NarrowFullWidthColons({ text }: { readonly text: string }) {
  const [start = '', ...rest] = text.split('：')
  if (rest.length === 0) return text
  return (
    <>
      {start}
      <span className={styles.colon}>：</span>
      {rest.join('：')}
    </>
  )
}
