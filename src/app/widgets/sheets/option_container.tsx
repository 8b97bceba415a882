import type { ReactNode } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import styles from './option_container.module.css'

interface Props {
  /** What the options are for. Text for screen readers. */
  readonly label: string
  readonly children: ReactNode
}

/** The list of options in a sheet. */
export function OptionContainer({ label, children }: Props) {
  return (
    <div className={styles.options}>
      <ScreenReaderTitle text={label} />
      {children}
      <AppSafeBottomSpace />
    </div>
  )
}
