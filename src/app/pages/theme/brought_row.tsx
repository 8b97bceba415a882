import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { XCircleIcon } from '@phosphor-icons/react/XCircle'
import type { ReactNode } from 'react'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { S } from '#common/texts/s.ts'
import styles from './theme_row.module.css'

interface Props {
  readonly title: string
  readonly subtitle?: string
  readonly sample?: ReactNode
  readonly onTap: () => void
  /** Left out while the theme brings nothing. */
  readonly onClear?: () => void
}

/** What a theme may bring besides its colours, and the way to do without. */
export function BroughtRow({ title, subtitle, sample, onTap, onClear }: Props) {
  return (
    <div className={styles.row}>
      <AppListTile
        title={title}
        subtitle={subtitle}
        onTap={onTap}
        trailing={
          <>
            {onClear && <span className={styles.room} />}
            {sample}
            <CaretRightIcon className={styles.arrow} size={18} weight="bold" />
          </>
        }
      />
      {onClear && (
        <div className={styles.clear}>
          <IconButton label={`${title}, ${S.clear}`} onTap={onClear}>
            <XCircleIcon size={22} />
          </IconButton>
        </div>
      )}
    </div>
  )
}
