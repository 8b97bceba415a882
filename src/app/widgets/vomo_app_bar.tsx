/*
 * Draws a page's header with a leading slot, a heading and actions. Without a leading node it
 * falls back to a button that gives haptic feedback and then asks `layers` to close a layer.
 */
import { CaretLeftIcon } from '@phosphor-icons/react/CaretLeft'
import type { ReactNode } from 'react'
import { S } from '../../common/texts/s.ts'
import { haptics } from '../layers/haptics.ts'
import { useLayer } from '../layers/layer_context.ts'
import { layers } from '../layers/layers.ts'
import { IconButton } from './icon_button.tsx'
import styles from './vomo_app_bar.module.css'

interface Props {
  /** Takes the place of the way back. */
  readonly leading?: ReactNode
  readonly title?: ReactNode
  readonly actions?: ReactNode
  readonly backgroundColor?: string
}

/** The bar at the top of a page. */
export function VomoAppBar({ leading, title, actions, backgroundColor }: Props) {
  // The heading takes its id from the surrounding layer, so whatever refers to that id finds the
  // title here.
  const { titleId } = useLayer()
  return (
    <header className={styles.bar} style={{ background: backgroundColor }}>
      <div>{leading ?? <BackButton />}</div>
      <h1 id={titleId} className={styles.title}>
        {title}
      </h1>
      <div className={styles.actions}>{actions}</div>
    </header>
  )
}

function BackButton() {
  const goBack = () => {
    haptics.selectionClick()
    // The result is dropped on purpose with `void`: nothing here depends on whether a layer was
    // closed.
    void layers.maybePop()
  }
  return (
    <IconButton label={S.close} onTap={goBack}>
      <CaretLeftIcon size={22} weight="bold" />
    </IconButton>
  )
}
