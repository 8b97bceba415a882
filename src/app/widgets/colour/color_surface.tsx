import type { ComponentProps } from 'react'
import { TouchSurface } from '#app/widgets/fields/touch_surface.tsx'
import styles from './color_surface.module.css'

interface Props extends Omit<ComponentProps<typeof TouchSurface>, 'children'> {
  readonly thumb: Readonly<Record<'left' | 'top' | 'background', string>>
}

/** A touch surface with a thumb, on which the user picks a colour. */
export function ColorSurface({ thumb, className = '', ...surface }: Props) {
  return (
    <TouchSurface className={`${styles.surface} ${className}`} {...surface}>
      <span className={styles.thumb} style={thumb} />
    </TouchSurface>
  )
}
