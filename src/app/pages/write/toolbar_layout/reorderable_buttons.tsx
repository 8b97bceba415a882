import { ListIcon } from '@phosphor-icons/react/List'
import type { ReactNode } from 'react'
import type { ToolbarIcon } from '#app/widgets/buttons/toolbar_svg_item.tsx'
import { dragHandle, ReorderableItem, ReorderableList } from '#app/widgets/lists/reorderable_list.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import styles from './toolbar_layout.module.css'

interface Row {
  readonly id: string
  readonly icon: ToolbarIcon
  readonly label: string
  /** Control in the row of a toolbar button, to the left of the drag handle, such as a switch. */
  readonly action?: ReactNode
}

interface Props {
  readonly rows: readonly Row[]
  readonly onMove: (from: number, to: number) => void
}

/** List of toolbar buttons that the user can reorder by dragging. */
export function ReorderableButtons({ rows, onMove }: Props) {
  return (
    <ReorderableList ids={rows.map(({ id }) => id)} onMove={onMove}>
      {rows.map(({ id, icon: Icon, label, action }) => (
        <ReorderableItem key={id} id={id} className={styles.row}>
          <AppListTile
            leading={<Icon size={22} />}
            title={label}
            trailing={
              <>
                {action}
                <span {...dragHandle}>
                  <ListIcon size={20} />
                </span>
              </>
            }
          />
        </ReorderableItem>
      ))}
    </ReorderableList>
  )
}
