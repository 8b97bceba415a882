import type { BodyInsert } from '#common/body/body_inserts.ts'
import { parseMediaGroup } from '#common/body/parse_media_group.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia } from '#common/records/media/find_media.ts'
import { MediaGroupLayoutWidget } from './media_group_layout_widget.tsx'

interface Props {
  readonly embed: Exclude<BodyInsert['insert'], string>
  readonly attributes: BodyInsert['attributes']
  /** All photos, videos and other files of the entry. */
  readonly medias: readonly DiaryMedia[]
  /**
   * Called with the photos or files of the group, and the index of the one that the user has tapped. Without this function, the
   * tap goes to the parent element.
   */
  readonly onTapItem?: (medias: readonly DiaryMedia[], index: number) => void
}

/** Shows the photos or files that are embedded in an entry's text as an `image` or a `media-group`. */
export function EmbeddedMedias({ embed, attributes, medias, onTapItem }: Props) {
  const data = parseMediaGroup(embed)
  if (!data) return null
  const found = data.mediaKeys.flatMap((key) => findMedia(medias, key) ?? [])
  const style = attributes?.style
  return (
    <MediaGroupLayoutWidget
      data={data}
      medias={found}
      style={style === undefined ? undefined : String(style)}
      onTapItem={onTapItem && ((_, index) => onTapItem(found, index))}
    />
  )
}
