import { PhotoAlbumPlaceholder } from '#app/widgets/empty_page_drawings/photo_album_placeholder.tsx'
import { TrashPlaceholder } from '#app/widgets/empty_page_drawings/trash_placeholder.tsx'
import styles from './component_gallery_page.module.css'

export function EmptyPageDrawingsTab() {
  return (
    <>
      <div className={styles.drawing}>
        <PhotoAlbumPlaceholder />
      </div>
      <div className={styles.drawing}>
        <TrashPlaceholder />
      </div>
    </>
  )
}
