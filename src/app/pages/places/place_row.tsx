/*
 * Draws one row of a list of places, with an icon, texts and optional actions. Whether `onTap` is
 * given decides if the place is a button or plain text.
 */
import type { Icon } from '@phosphor-icons/react'
import { MapPinIcon } from '@phosphor-icons/react/MapPin'
import type { ReactNode } from 'react'
import styles from './place_row.module.css'

interface Props {
  readonly title: string
  readonly subtitle?: string | undefined
  readonly icon?: Icon
  /**
   * True fills the icon, otherwise only its outline is drawn.
   */
  readonly isKnown?: boolean
  /** Buttons at the end of the place's row. */
  readonly actions?: ReactNode
  readonly onTap?: (() => void) | undefined
}

export function PlaceRow({ title, subtitle, icon: Icon = MapPinIcon, isKnown, actions, onTap }: Props) {
  const content = (
    <>
      <Icon className={styles.icon} size={22} weight={isKnown ? 'fill' : 'regular'} />
      <span className={styles.texts}>
        {title}
        {subtitle && <span className={styles.subtitle}>{subtitle}</span>}
      </span>
    </>
  )
  // The actions stand beside the place's button, not in it, because HTML forbids a button inside a
  // button.
  return (
    <div className={styles.row}>
      {onTap ? (
        <button type="button" className={styles.place} onClick={onTap}>
          {content}
        </button>
      ) : (
        <span className={styles.place}>{content}</span>
      )}
      {actions}
    </div>
  )
}
