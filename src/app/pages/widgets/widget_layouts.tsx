import type { CSSProperties, ReactNode } from 'react'
import { ColorExt } from '#common/colour/color_ext.ts'
import { WidgetConfig, type WidgetPartColours } from '#common/records/widgets/widget_config.ts'
import { usePhotoWithRetry } from './use_photo_with_retry.ts'
import styles from './widget_layouts.module.css'

interface FrameProps {
  /** Widget settings that contain the colours. Without them, the widget looks like an entry card. */
  readonly part?: WidgetPartColours
  readonly look: 'month' | 'diary' | 'sign' | 'image'
  readonly children: ReactNode
}

/** Frame of a home screen widget. It fills the available space and adapts its layout to the size. */
export function WidgetFrame({ part, look, children }: FrameProps) {
  const colours: CSSProperties = part
    ? { background: widgetCssColor(part, 'backgroundColor'), color: widgetCssColor(part, 'fontColor') }
    : { background: 'var(--card)', color: 'var(--on-card)' }
  return (
    <div className={styles.frame} style={colours}>
      <div className={`${styles.inner} ${styles[look]}`}>{children}</div>
    </div>
  )
}

export const widgetCssColor = (
  part: WidgetPartColours,
  name: Parameters<typeof WidgetConfig.colourOf>[1],
): string => ColorExt.toCss(WidgetConfig.colourOf(part, name))

interface MonthFigures {
  readonly title: string
  /** Numbers about the month, each as a pair of a label and a value. */
  readonly figures: readonly (readonly [name: string, value: string])[]
}

interface MonthProps extends MonthFigures {
  readonly part: WidgetPartColours
  readonly children: ReactNode
}

/**
 * Widget that shows a month: its name, numbers such as the word count, and a calendar or chart. A small widget hides the
 * numbers.
 */
export function MonthWidget({ part, title, figures, children }: MonthProps) {
  return (
    <WidgetFrame part={part} look="month">
      <div className={styles.panel}>
        <strong className={styles.title}>{title}</strong>
        <dl className={styles.figures}>
          {figures.map(([name, value]) => (
            <div key={name} className={styles.figure}>
              <dt>{name}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
      </div>
      <div className={styles.chart}>{children}</div>
    </WidgetFrame>
  )
}

interface DiaryProps {
  readonly part?: WidgetPartColours
  readonly time: string
  readonly text: string
  /** Address of the entry's picture, or an empty string if there is none. */
  readonly picture: string
}

export function DiaryWidget({ part, time, text, picture }: DiaryProps) {
  const { photo, onError } = usePhotoWithRetry(picture)
  return (
    <WidgetFrame {...(part && { part })} look="diary">
      <div className={styles.words}>
        <span className={styles.time}>{time}</span>
        <span dir="auto" className={styles.text}>
          {text}
        </span>
      </div>
      {photo !== '' && <img className={styles.picture} src={photo} alt="" onError={onError} />}
    </WidgetFrame>
  )
}

export function MottoWidget({ part, text }: { readonly part: WidgetPartColours; readonly text: string }) {
  return (
    <WidgetFrame part={part} look="sign">
      <span dir="auto" className={styles.text}>
        {text}
      </span>
    </WidgetFrame>
  )
}

interface ImageProps {
  readonly picture: string
  readonly date: string
}

export function ImageWidget({ picture, date }: ImageProps) {
  const { photo, onError } = usePhotoWithRetry(picture)
  return (
    <WidgetFrame look="image">
      {photo !== '' && <img className={styles.photo} src={photo} alt="" onError={onError} />}
      {date !== '' && <span className={styles.date}>{date}</span>}
    </WidgetFrame>
  )
}
