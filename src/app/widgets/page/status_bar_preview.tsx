import { now } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './status_bar_preview.module.css'

interface Props {
  /**
   * Whether the text and icons in the imitated status bar are dark or light. Undefined: they have the colour of the surrounding
   * text.
   */
  readonly color?: 'dark' | 'light' | undefined
}

/** An imitation of the phone's status bar, for previews. It is hidden where the real status bar lies over the page. */
export function StatusBarPreview({ color }: Props) {
  return (
    <div className={styles.statusBar} data-color={color} aria-hidden>
      <span>{TimeHelper.formatTime(now())}</span>
      <svg width="67" height="13" viewBox="0 0 67 13" fill="currentColor" aria-hidden>
        <rect y="8" width="3.2" height="4" rx="0.9" />
        <rect x="4.9" y="5.8" width="3.2" height="6.2" rx="0.9" />
        <rect x="9.8" y="3.2" width="3.2" height="8.8" rx="0.9" />
        <rect x="14.7" y="0.4" width="3.2" height="11.6" rx="0.9" />
        <path d="M30.5 2.6c2.2 0 4.2.9 5.7 2.3l1.2-1.2A9.9 9.9 0 0 0 30.5.9a9.9 9.9 0 0 0-6.9 2.8l1.2 1.2a8.2 8.2 0 0 1 5.7-2.3Zm0 3.9c1.2 0 2.2.4 3 1.2l1.2-1.3a6 6 0 0 0-8.4 0l1.2 1.3c.8-.8 1.8-1.2 3-1.2Zm1.6 2.7a2.3 2.3 0 0 0-3.2 0l1.6 1.7Z" />
        <rect
          x="42.5"
          y="0.9"
          width="20.6"
          height="10.6"
          rx="3"
          fill="none"
          stroke="currentColor"
          opacity=".4"
        />
        <rect x="44" y="2.4" width="14.6" height="7.6" rx="1.7" />
        <path d="M64.6 4.4v3.6c.8-.3 1.3-1 1.3-1.8s-.5-1.5-1.3-1.8Z" opacity=".45" />
      </svg>
    </div>
  )
}
