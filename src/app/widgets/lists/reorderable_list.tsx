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
import styles from './reorderable_list.module.css'

interface Props {
  /** Ids of all items in the list, in their current order. */
  readonly ids: readonly string[]
  /**
   * Called when the user has moved an item from index `from` to index `to`. Both can be passed to `arrayMove` of dnd-kit as
   * they are.
   */
  readonly onMove: (from: number, to: number) => void
  readonly children: ReactNode
}

/** A list whose items the user drags into another order. Each item is a `ReorderableItem`. */
export function ReorderableList({ ids, onMove, children }: Props) {
  const sensors = useSensors(
    useSensor(FingerSensor),
    useSensor(MouseSensor, { activationConstraint: { distance: 4 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  )
  const drop = ({ active, over }: DragEndEvent) => {
    if (over && over.id !== active.id) onMove(ids.indexOf(String(active.id)), ids.indexOf(String(over.id)))
  }
  const positionText = (item: { readonly id: string | number } | null) =>
    item ? S.placeAmong(ids.indexOf(String(item.id)) + 1, ids.length) : undefined
  return (
    <DndContext
      sensors={sensors}
      accessibility={{
        screenReaderInstructions: { draggable: S.reorderHint },
        announcements: {
          onDragStart: ({ active }) => positionText(active),
          onDragOver: ({ over }) => positionText(over),
          onDragEnd: ({ over }) => positionText(over),
          onDragCancel: ({ active }) => positionText(active),
        },
      }}
      collisionDetection={closestCenter}
      modifiers={[keepInsideList]}
      onDragStart={() => haptics.selectionClick()}
      onDragEnd={drop}
    >
      <SortableContext items={[...ids]} strategy={rectSortingStrategy}>
        {children}
      </SortableContext>
    </DndContext>
  )
}

/** Keeps the dragged item within the list. Beyond the edge it would enlarge the list, which would then scroll without end. */
const keepInsideList: Modifier = ({ transform, draggingNodeRect: item, scrollableAncestorRects: [list] }) => {
  if (!item || !list) return transform
  const x = clamp(transform.x, list.left - item.left, list.right - item.right)
  const y = clamp(transform.y, list.top - item.top, list.bottom - item.bottom)
  return { ...transform, x, y }
}

interface ItemProps {
  readonly id: string
  /** Text for screen readers, if the list item contains none. */
  readonly label?: string
  readonly className?: string | undefined
  readonly children: ReactNode
}

export function ReorderableItem({ id, label, className = '', children }: ItemProps) {
  const { setNodeRef, setActivatorNodeRef, attributes, listeners, transform, transition, isDragging } =
    useSortable({ id })
  return (
    <div
      ref={(element) => {
        setNodeRef(element)
        // Keys only move a list item if the item itself has the focus, not a button in it.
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

/** Attributes for the handle of a list item. On the handle, a finger can drag the item without waiting. */
export const dragHandle = { 'data-drag-handle': true, className: styles.handle }

/**
 * Decides when a finger drags a list item. Outside the item's handle the finger has to rest first, because a moving finger
 * scrolls the list.
 */
class FingerSensor extends TouchSensor {
  constructor(props: ConstructorParameters<typeof TouchSensor>[0]) {
    const { target } = props.event
    const isOnHandle = target instanceof Element && target.closest('[data-drag-handle]') !== null
    const activationConstraint = isOnHandle ? { distance: 4 } : { delay: 150, tolerance: 8 }
    super({ ...props, options: { ...props.options, activationConstraint } })
  }
}
