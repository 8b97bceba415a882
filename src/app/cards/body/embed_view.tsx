import { DividerView } from '#app/editor/divider_view.tsx'
import { MediaGridView } from '#app/widgets/media/media_grid_view.tsx'
import { MediaSingleView } from '#app/widgets/media/media_single_view.tsx'
import type { Insert } from '#common/body/insert.ts'
import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import { isJsonObject, parsed } from '#common/records/json_members.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia } from '#common/records/media/find_media.ts'
import { S } from '#common/texts/s.ts'
import styles from './embed_view.module.css'

interface Props {
  readonly embed: Exclude<Insert['insert'], string>
  readonly medias: readonly DiaryMedia[]
}

/** What stands among an entry's words without being words. */
export function EmbedView({ embed, medias }: Props) {
  const [[kind = '', value] = []] = Object.entries(embed)
  if (kind === 'divider') return <DividerView value={String(value)} />
  if (kind === 'image' || kind === 'media-group') return <Group embed={embed} medias={medias} />
  if (kind === 'super-link') return <span>[{linkText(value)}]</span>
  return <span>{S.unsupportedFormatContent(kind)}</span>
}

function Group({ embed, medias }: Props) {
  const keys = QuillDocumentHelper.embedImages(JSON.stringify([{ insert: embed }]))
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

function linkText(value: unknown): string {
  const link = parsed(String(value))
  const title = isJsonObject(link) && (link.title ?? link.url)
  return typeof title === 'string' ? S.linkWithTitle(title) : S.linkPlaceholder
}
