/*
 * Draws a tappable list row with an optional picture and, if `onClear` is given, a second button
 * that clears the value. That button is a sibling of the tile and not part of its `trailing`,
 * because a tile with `onTap` is itself a `<button>`, and HTML doesn't allow one button inside
 * another.
 */
import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { XCircleIcon } from '@phosphor-icons/react/XCircle'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import { S } from '#common/texts/s.ts'
import { AppListTile } from './app_list_tile.tsx'
import styles from './removable_row.module.css'

interface Props {
  readonly title: string
  readonly subtitle?: string
  readonly picture?: string | undefined
  readonly onTap: () => void
  /** Left out while there is nothing. */
  readonly onClear?: (() => void) | undefined
}

/** Something that one may add, and the way to do without it again. */
export function RemovableRow({ title, subtitle, picture, onTap, onClear }: Props) {
  // The empty span in `trailing` and the clear button depend on the same check of `onClear`, so
  // they come and go together. The caret is drawn here because a `trailing` replaces the tile's
  // own arrow.
  return (
    <div className={styles.row}>
      <AppListTile
        title={title}
        subtitle={subtitle}
        onTap={onTap}
        trailing={
          <>
            {picture && (
              <span className={styles.sample}>
                <DiaryImage path={picture} />
              </span>
            )}
            {onClear && <span className={styles.room} />}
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
