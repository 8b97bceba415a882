/*
 * Lays out one unused file as a large picture, a list of facts and two buttons. The sheet deletes
 * nothing itself: its delete button closes it with the result true, and the page that opened it
 * then asks for confirmation and removes the file.
 */
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import styles from '#app/pages/about/about.module.css'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { MediaContent } from '#app/widgets/media/single_square_tile.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { formatSize } from '#common/files/format_size.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { MediaType } from '#common/records/media/media_type.ts'
import { S } from '#common/texts/s.ts'

/** Details of a file that no entry uses. The sheet returns true if the user wants to delete it. */
export function OrphanFilePreviewSheet({ file }: { readonly file: DiaryMedia }) {
  // Label and value pairs in display order. The label also serves as the React key, so no two may
  // have the same text. The image/ prefix is for display; deletion works with the plain file.path.
  const facts = [
    [S.fileName, file.name],
    [S.fileSize, formatSize(file.size)],
    [S.fileType, typeName(file.mediaType)],
    [S.filePath, `image/${file.path}`],
  ]
  return (
    <>
      <ScreenReaderTitle text={file.name} />
      <div className={styles.picture}>
        <MediaContent media={file} radius={12} />
      </div>
      <dl className={styles.facts}>
        {facts.map(([name, value]) => (
          <div key={name}>
            <dt>{name}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      <div className={styles.buttons}>
        <AppButton text={S.close} look="secondary" onTap={NavigationHelper.pop} />
        <AppButton text={S.delete} onTap={() => NavigationHelper.pop(true)} />
      </div>
      <AppSafeBottomSpace />
    </>
  )
}

/**
 * A media type without an entry gets the unknown label. The map is Partial, so the type checker
 * insists on this fallback.
 */
function typeName(type: MediaType): string {
  const names: Partial<Record<MediaType, string>> = {
    image: S.imageLabel,
    video: S.videoLabel,
  }
  return names[type] ?? S.unknownLabel
}
