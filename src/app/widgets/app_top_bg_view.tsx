import styles from './app_top_bg_view.module.css'

/** Morning light behind the upper edge of the home page. */
export function AppTopBgView() {
  return <div className={styles.wash} />
}
