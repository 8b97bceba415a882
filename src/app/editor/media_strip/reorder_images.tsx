import {
  closestCenter,
  DndContext,
  type DragEndEvent,
  KeyboardSensor,
  MouseSensor,
  TouchSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import {
  arrayMove,
  rectSortingStrategy,
  SortableContext,
  sortableKeyboardCoordinates,
  useSortable,
} from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import { useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { MediaGridView } from '#app/widgets/media/media_grid_view.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import styles from './reorder_images.module.css'

interface Item {
  readonly id: string
  readonly media: DiaryMedia
}

/** A sheet where photographs are dragged into another order. It answers with all of them, or with nothing. */
export function ReorderImages({ medias }: { readonly medias: readonly DiaryMedia[] }) {
  const [items, setItems] = useState<readonly Item[]>(() =>
    medias.map((media, index) => ({ id: `${index} ${media.path}`, media })),
  )
  const sensors = useSensors(
    useSensor(MouseSensor, { activationConstraint: { distance: 4 } }),
    // A finger that moves at once scrolls.
    useSensor(TouchSensor, { activationConstraint: { delay: 150, tolerance: 8 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  )
  const drop = ({ active, over }: DragEndEvent) => {
    const placeOf = (id: unknown) => items.findIndex((item) => item.id === id)
    if (over && over.id !== active.id) setItems(arrayMove([...items], placeOf(active.id), placeOf(over.id)))
  }
  return (
    <div className={styles.sheet}>
      <div className={styles.tiles}>
        <DndContext
          sensors={sensors}
          collisionDetection={closestCenter}
          onDragStart={() => haptics.selectionClick()}
          onDragEnd={drop}
        >
          <SortableContext items={items.map(({ id }) => id)} strategy={rectSortingStrategy}>
            {items.map((item) => (
              <Tile key={item.id} {...item} />
            ))}
          </SortableContext>
        </DndContext>
      </div>
      <AppButton text={S.done} onTap={() => NavigationHelper.pop(items.map(({ media }) => media))} />
      <AppSafeBottomSpace />
    </div>
  )
}

function Tile({ id, media }: Item) {
  const { setNodeRef, attributes, listeners, transform, transition, isDragging } = useSortable({ id })
  const style = { transform: CSS.Transform.toString(transform), transition }
  return (
    <div
      ref={setNodeRef}
      className={styles.tile}
      data-dragging={isDragging}
      style={style}
      {...attributes}
      {...listeners}
    >
      <MediaGridView media={media} />
    </div>
  )
}
