import type { ReactNode } from 'react'
import { useLayer } from '#app/layers/layer_context.ts'
import styles from './dialog_frame.module.css'

interface Props {
  readonly title?: string | undefined
  readonly content?: string | undefined
  /** The buttons of the dialog, usually in `DialogButtons`. */
  readonly children: ReactNode
}

/** The common layout of all dialogs: a title, a text and buttons. */
export function DialogFrame({ title, content, children }: Props) {
  const { titleId } = useLayer()
  return (
    <div className={styles.frame}>
      {title !== undefined && (
        <h2 id={titleId} className={styles.title}>
          {title}
        </h2>
      )}
      {content !== undefined && (
        <p id={title === undefined ? titleId : undefined} className={styles.content}>
          {content}
        </p>
      )}
      {children}
    </div>
  )
}

/** Two equally wide buttons at the end of a dialog. The one that cancels comes first. */
export function DialogButtons({ children }: { readonly children: ReactNode }) {
  return <div className={styles.buttons}>{children}</div>
}
