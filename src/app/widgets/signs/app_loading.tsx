import styles from './app_loading.module.css'

/** What the loading cover shows in its middle; the message may be empty. */
export function AppLoading({ msg }: { readonly msg: string }) {
  return (
    <div className={styles.box}>
      <div className={styles.spinner} />
      {msg !== '' && <p className={styles.text}>{msg}</p>}
    </div>
  )
}
