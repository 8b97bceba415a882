import styles from './app_top_bg_view.module.css'

/** Morning light behind the upper edge of the home page, which is `isolate`d to keep it above its own paper. */
export function AppTopBgView() {
  return <div className={styles.wash} />
}
