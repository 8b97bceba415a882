import styles from './colon_text.module.css'

/** A text with a full-width colon, which other letters pull in. */
export function ColonText({ text }: { readonly text: string }) {
  const [before = '', ...after] = text.split('：')
  if (after.length === 0) return text
  return (
    <>
      {before}
      <span className={styles.colon}>：</span>
      {after.join('：')}
    </>
  )
}
