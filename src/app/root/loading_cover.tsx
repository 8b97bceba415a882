import { useRef } from 'react'
import { loadingText } from '#app/layers/loading.ts'
import { useFocus } from '#app/layers/use_focus.ts'
import { useSignal } from '#app/layers/use_signal.ts'
import { AppLoading } from '#app/widgets/signs/app_loading.tsx'
import styles from './loading_cover.module.css'

/** Lies over everything while something must not be disturbed. */
export function LoadingCover() {
  const text = useSignal(loadingText)
  return text !== undefined && <Cover text={text} />
}

function Cover({ text }: { readonly text: string }) {
  const cover = useRef<HTMLDivElement>(null)
  useFocus(cover, true)
  return (
    <div ref={cover} className={styles.cover} role="alertdialog" aria-modal aria-busy tabIndex={-1}>
      <AppLoading msg={text} />
    </div>
  )
}
