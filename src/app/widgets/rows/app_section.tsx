import { createContext, type ReactNode, useId } from 'react'
import { useLayer } from '#app/layers/layer_context.ts'
import styles from './app_section.module.css'

interface Props {
  /** Heading above the group of rows. */
  readonly header?: string | undefined
  /**
   * Whether only one row of the group can be selected. Screen readers name the group by its header, or by the page's title if
   * there is none.
   */
  readonly isOneOf?: boolean
  readonly children: ReactNode
}

export const IsRadioGroupContext = createContext(false)

/** A group of rows on a common background, with an optional heading. */
export function AppSection({ header, isOneOf = false, children }: Props) {
  const headerId = useId()
  const { titleId } = useLayer()
  return (
    <section className={styles.section}>
      {header !== undefined && (
        <h2 id={headerId} className={styles.header}>
          {header}
        </h2>
      )}
      <IsRadioGroupContext value={isOneOf}>
        <div
          className={styles.rows}
          {...(isOneOf && {
            role: 'radiogroup',
            'aria-labelledby': header === undefined ? titleId : headerId,
          })}
        >
          {children}
        </div>
      </IsRadioGroupContext>
    </section>
  )
}
