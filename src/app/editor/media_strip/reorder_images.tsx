/*
 * Keeps a working copy of the media in component state, draws the tiles from it and rewrites it
 * after each move. The done button strips the ids and pops the sheet with the media in their
 * current order.
 */
import { arrayMove } from '@dnd-kit/sortable'
import { useState } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { ReorderableItem, ReorderableList } from '#app/widgets/lists/reorderable_list.tsx'
import { MediaGridView } from '#app/widgets/media/single_square_tile.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import styles from './reorder_images.module.css'

interface Item {
  /**
   * Starting index plus path, so one path listed twice still gives two ids, such as "0 a" and "1
   * a".
   */
  readonly id: string
  readonly media: DiaryMedia
}

/**
 * Sheet where media are dragged into another order. Its result is the list in the new order, or nothing if it was dismissed.
 */
export function ReorderImages({ medias }: { readonly medias: readonly DiaryMedia[] }) {
  // Runs on the first render only: ids must stay with their media while positions change, since
  // they are also the React keys. A later change of `medias` is ignored.
  const [items, setItems] = useState<readonly Item[]>(() =>
    medias.map((media, index) => ({ id: `${index} ${media.path}`, media })),
  )
  return (
    <div className={styles.sheet}>
      <div className={styles.tiles}>
        <ReorderableList
          ids={items.map(({ id }) => id)}
          onMove={(from, to) => setItems(arrayMove([...items], from, to))}
        >
          {items.map(({ id, media }) => (
            <ReorderableItem key={id} id={id} label={DiaryMedia.title(media)} className={styles.tile}>
              <MediaGridView media={media} />
            </ReorderableItem>
          ))}
        </ReorderableList>
      </div>
      <AppButton text={S.done} onTap={() => NavigationHelper.pop(items.map(({ media }) => media))} />
      <AppSafeBottomSpace />
    </div>
  )
}
