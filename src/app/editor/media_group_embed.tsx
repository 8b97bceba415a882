import { createContext, useContext } from 'react'
import { MediaGridView } from '#app/widgets/media/media_grid_view.tsx'
import { MediaSingleView } from '#app/widgets/media/media_single_view.tsx'
import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia } from '#common/records/media/find_media.ts'
import type { EmbedProps } from './embed_views.tsx'
import styles from './media_group_embed.module.css'

/** The media of the entry whose text is written. */
export const EntryMedias = createContext<readonly DiaryMedia[]>([])

/** Photographs, films, sounds or files within the text. */
export function MediaGroupEmbed({ insert }: EmbedProps) {
  const medias = useContext(EntryMedias)
  const keys = QuillDocumentHelper.embedImages(JSON.stringify([{ insert }]))
  const found = keys.flatMap((key) => findMedia(medias, key) ?? [])
  const [only] = found
  if (only && found.length === 1) return <MediaSingleView media={only} />
  return (
    <span className={styles.group}>
      {found.map((media) => (
        <MediaGridView key={media.path} media={media} />
      ))}
    </span>
  )
}
