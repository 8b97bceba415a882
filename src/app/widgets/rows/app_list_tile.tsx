import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import type { ReactNode } from 'react'
import { NarrowFullWidthColons } from '#app/widgets/narrow_full_width_colons.tsx'
import styles from './app_list_tile.module.css'

export interface AppListTileProps {
  readonly title: string
  /** Short text after the row's title, in a muted colour. */
  readonly note?: string
  readonly subtitle?: string | undefined
  readonly subtitleColor?: string
  readonly valueText?: string
  readonly valueColor?: string
  readonly leading?: ReactNode
  /** Content at the end of the row, in place of the arrow. */
  readonly trailing?: ReactNode
  /** A separate button before the arrow at the end of the row. */
  readonly beside?: ReactNode
  /** Colour of the row's title, for a row that needs attention. The subtitle has a muted shade of it. */
  readonly titleColor?: string | undefined
  readonly onTap?: () => void
  /** Tells screen readers that the row is one of several choices, and whether it is chosen. */
  readonly choice?: { readonly role: 'radio' | 'checkbox'; readonly 'aria-checked': boolean }
}

/** A row of a list. Without `onTap`, only the buttons and switches in it react. */
export function AppListTile(row: AppListTileProps) {
  const {
    title,
    note,
    subtitle,
    subtitleColor,
    valueText,
    valueColor,
    leading,
    trailing,
    beside,
    titleColor,
    onTap,
    choice,
  } = row
  const content = (
    <>
      {leading && <span className={styles.leading}>{leading}</span>}
      <span className={styles.texts} style={{ color: titleColor }}>
        <span>
          {title}
          {note && <span className={styles.note}>{note}</span>}
        </span>
        {subtitle && (
          <span className={styles.subtitle} style={{ color: subtitleColor }}>
            <NarrowFullWidthColons text={subtitle} />
          </span>
        )}
      </span>
      {valueText !== undefined && (
        <span className={styles.value} style={{ color: valueColor }}>
          {valueText}
        </span>
      )}
      {trailing ?? <CaretRightIcon className={styles.arrow} size={18} weight="bold" />}
    </>
  )
  if (!onTap) return <div className={styles.row}>{content}</div>
  const button = (
    <button type="button" className={`${styles.row} ${styles.tappable}`} onClick={() => onTap()} {...choice}>
      {content}
    </button>
  )
  if (!beside) return button
  return (
    <div className={styles.withButton}>
      {button}
      {beside}
    </div>
  )
}
