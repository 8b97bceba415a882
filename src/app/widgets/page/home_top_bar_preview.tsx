import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import type { ReactNode } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { todayProvider } from '#app/state/calendar/today.ts'
import { dayTitle } from '#app/state/home/home_title.ts'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import styles from './home_top_bar_preview.module.css'
import { StatusBarPreview } from './status_bar_preview.tsx'
import { VomoAppBar } from './vomo_app_bar.tsx'

interface Props {
  /** Content at the left end of the page's top bar, in place of the back button. */
  readonly leading?: ReactNode
  readonly icons: ReactNode
}

/** A preview of the home page's top bar, on the background picture that the user is trying out. */
export function HomeTopBarPreview({ leading, icons }: Props) {
  const background = useHomeBg()
  const today = useWatch(todayProvider)
  const tint = HomeBg.titleTintColor(background)
  const statusBar = HomeBg.statusBarStyle(background)
  return (
    <div style={{ color: tint === null ? undefined : ColorExt.toCss(tint) }}>
      <StatusBarPreview color={statusBar ?? undefined} />
      <VomoAppBar
        darkStatusBar={statusBar === null ? undefined : statusBar === 'dark'}
        leading={leading}
        title={
          <span className={styles.title}>
            {dayTitle(today, today)}
            <CaretDownIcon size={16} />
          </span>
        }
        actions={<span className={styles.icons}>{icons}</span>}
      />
    </div>
  )
}
