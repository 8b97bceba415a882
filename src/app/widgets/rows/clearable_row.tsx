import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { XCircleIcon } from '@phosphor-icons/react/XCircle'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { S } from '#common/texts/s.ts'
import { AppListTile } from './app_list_tile.tsx'
import styles from './clearable_row.module.css'

interface Props {
  readonly title: string
  readonly subtitle?: string
  readonly picture?: string | undefined
  readonly onTap: () => void
  /**
   * Called by the button that removes the row's value. Without this function there is no button, so leave it out while there is
   * no value.
   */
  readonly onClear?: (() => void) | undefined
}

/** A row for an optional value. A tap on the row sets the value, and a separate button removes it. */
export function ClearableRow({ title, subtitle, picture, onTap, onClear }: Props) {
  return (
    <div className={styles.row}>
      <AppListTile
        title={title}
        subtitle={subtitle}
        onTap={onTap}
        trailing={
          <>
            {picture && (
              <span className={styles.picture}>
                <DiaryImage path={picture} />
              </span>
            )}
            {onClear && <span className={styles.clearButtonSpace} />}
            <CaretRightIcon className={styles.arrow} size={18} weight="bold" />
          </>
        }
      />
      {onClear && (
        <div className={styles.clearButton}>
          <IconButton label={`${title}, ${S.clear}`} onTap={onClear}>
            <XCircleIcon size={22} />
          </IconButton>
        </div>
      )}
    </div>
  )
}
