import { createContext, type ReactNode, useId } from 'react'
import { useLayer } from '#app/layers/layer_context.ts'
import styles from './app_section.module.css'

interface Props {
  /** Says what the rows have in common. */
  readonly header?: string | undefined
  /** Only one of its check rows can be chosen. Without a header the page's own title says of what. */
  readonly isOneOf?: boolean
  readonly children: ReactNode
}

export const RadioGroupContext = createContext(false)

/** Rows that belong together, on one piece of paper. */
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
      <RadioGroupContext value={isOneOf}>
        <div
          className={styles.rows}
          {...(isOneOf && {
            role: 'radiogroup',
            'aria-labelledby': header === undefined ? titleId : headerId,
          })}
        >
          {children}
        </div>
      </RadioGroupContext>
    </section>
  )
}
