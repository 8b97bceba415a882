import styles from './app_top_bg_view.module.css'

/**
 * A soft gradient behind the top of the home page. Its z-index is negative: without `isolation: isolate` on the page, it would
 * lie behind the page's own background.
 */
export function AppTopBgView() {
  return <div className={styles.gradient} />
}
