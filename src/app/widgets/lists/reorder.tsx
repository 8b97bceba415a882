import {
  closestCenter,
  DndContext,
  type DragEndEvent,
  KeyboardSensor,
  type Modifier,
  MouseSensor,
  TouchSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import {
  rectSortingStrategy,
  SortableContext,
  sortableKeyboardCoordinates,
  useSortable,
} from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import type { ReactNode } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { clamp } from '#common/numbers/clamp.ts'
import { S } from '#common/texts/s.ts'
import styles from './reorder.module.css'

interface Props {
  /** Of all items, in their order. */
  readonly ids: readonly string[]
  /** The new place is the one that the item has when all others have made room: `arrayMove` of dnd-kit takes both. */
  readonly onMove: (from: number, to: number) => void
  readonly children: ReactNode
}

/** Tiles, words or rows that a finger drags into another order. Each is a `ReorderItem`. */
export function Reorder({ ids, onMove, children }: Props) {
  const sensors = useSensors(
    useSensor(FingerSensor),
    useSensor(MouseSensor, { activationConstraint: { distance: 4 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  )
  const drop = ({ active, over }: DragEndEvent) => {
    if (over && over.id !== active.id) onMove(ids.indexOf(String(active.id)), ids.indexOf(String(over.id)))
  }
  const placeOf = (item: { readonly id: string | number } | null) =>
    item ? S.placeAmong(ids.indexOf(String(item.id)) + 1, ids.length) : undefined
  return (
    <DndContext
      sensors={sensors}
      accessibility={{
        screenReaderInstructions: { draggable: S.reorderHint },
        announcements: {
          onDragStart: ({ active }) => placeOf(active),
          onDragOver: ({ over }) => placeOf(over),
          onDragEnd: ({ over }) => placeOf(over),
          onDragCancel: ({ active }) => placeOf(active),
        },
      }}
      collisionDetection={closestCenter}
      modifiers={[staysInSight]}
      onDragStart={() => haptics.selectionClick()}
      onDragEnd={drop}
    >
      <SortableContext items={[...ids]} strategy={rectSortingStrategy}>
        {children}
      </SortableContext>
    </DndContext>
  )
}

/** An item beyond the edge would make the list larger, which then scrolls on and on under the finger. */
const staysInSight: Modifier = ({ transform, draggingNodeRect: item, scrollableAncestorRects: [list] }) => {
  if (!item || !list) return transform
  const x = clamp(transform.x, list.left - item.left, list.right - item.right)
  const y = clamp(transform.y, list.top - item.top, list.bottom - item.bottom)
  return { ...transform, x, y }
}

interface ItemProps {
  readonly id: string
  /** What a screen reader says, where the item has no words. */
  readonly label?: string
  readonly className?: string | undefined
  readonly children: ReactNode
}

export function ReorderItem({ id, label, className = '', children }: ItemProps) {
  const { setNodeRef, setActivatorNodeRef, attributes, listeners, transform, transition, isDragging } =
    useSortable({ id })
  return (
    <div
      ref={(element) => {
        setNodeRef(element)
        // Keys mean the item only where it has the focus itself, and not a button in it.
        setActivatorNodeRef(element)
      }}
      className={`${styles.item} ${className}`}
      data-dragging={isDragging}
      style={{ transform: CSS.Translate.toString(transform), transition }}
      {...{ ...attributes, 'aria-label': label, 'aria-roledescription': undefined }}
      {...listeners}
    >
      {children}
    </div>
  )
}

/** Put these on what shows that an item can be dragged: there a finger drags at once. */
export const dragHandle = { 'data-drag-handle': true, className: styles.handle }

/** A finger that moves at once scrolls, except on a handle. */
class FingerSensor extends TouchSensor {
  constructor(props: ConstructorParameters<typeof TouchSensor>[0]) {
    const { target } = props.event
    const isOnHandle = target instanceof Element && target.closest('[data-drag-handle]') !== null
    const activationConstraint = isOnHandle ? { distance: 4 } : { delay: 150, tolerance: 8 }
    super({ ...props, options: { ...props.options, activationConstraint } })
  }
}
