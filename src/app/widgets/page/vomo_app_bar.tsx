import { CaretLeftIcon } from '@phosphor-icons/react/CaretLeft'
import { type ReactNode, useEffect } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { StatusBarColor } from '#app/theme/status_bar_color.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'
import styles from './vomo_app_bar.module.css'

interface Props {
  /** Content at the left end of the page's top bar, in place of the back button. */
  readonly leading?: ReactNode
  readonly title?: ReactNode
  readonly actions?: ReactNode
  readonly backgroundColor?: string
  /** Whether the icons in the phone's status bar are dark. Undefined: the theme decides. */
  readonly darkStatusBar?: boolean | undefined
}

/** The bar at the top of a page, with the back button and the title. Without a title the page needs a `<ScreenReaderTitle>`. */
export function VomoAppBar({ leading, title, actions, backgroundColor, darkStatusBar }: Props) {
  const { layer, titleId } = useLayer()
  const iconColor = darkStatusBar === undefined ? undefined : darkStatusBar ? 'dark' : 'light'
  useEffect(() => iconColor && StatusBarColor.setIconStyle(layer, iconColor), [layer, iconColor])
  return (
    <header className={styles.bar} style={{ background: backgroundColor }}>
      <div>{leading ?? <BackButton />}</div>
      <h1 id={title === undefined ? undefined : titleId} className={styles.title}>
        {title}
      </h1>
      <div className={styles.actions}>{actions}</div>
    </header>
  )
}

function BackButton() {
  const goBack = () => {
    haptics.selectionClick()
    void layers.maybePop()
  }
  return (
    <IconButton label={S.back} onTap={goBack}>
      <CaretLeftIcon size={22} weight="bold" />
    </IconButton>
  )
}
