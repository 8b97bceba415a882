import type { ReactNode } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import styles from './space_around_options.module.css'

interface Props {
  /** Says for screen readers what the options in the sheet are for. */
  readonly label: string
  readonly children: ReactNode
}

/** Puts space above and below the options of a sheet, and names the sheet for screen readers. */
export function OptionContainer({ label, children }: Props) {
  return (
    <div className={styles.options}>
      <ScreenReaderTitle text={label} />
      {children}
      <AppSafeBottomSpace />
    </div>
  )
}
