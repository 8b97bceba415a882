import type { CSSProperties, ReactNode } from 'react'
import { MediaButtonOrBox } from '#app/widgets/media/media_button_or_box.tsx'
import { MediaSingleView } from '#app/widgets/media/media_single_view.tsx'
import { MediaGridView } from '#app/widgets/media/single_square_tile.tsx'
import { thumbnailPathOf } from '#app/widgets/media/thumbnail_path_of.ts'
import { MediaTypeIcon } from '#app/widgets/media/type_badges/media_type_icon.tsx'
import {
  defaultImageStyle,
  ImageEmbedHelper,
  type QuillImageStyle,
} from '#common/pictures/image_embed_helper.ts'
import { MediaGroupTemplate } from '#common/pictures/media_group_template.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import type { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { AppQuillImage } from './app_quill_image.tsx'
import styles from './media_group_layout_widget.module.css'

interface Props {
  readonly data: MediaGroupData
  /** The photos or files of the group in their order, without missing ones. */
  readonly medias: readonly DiaryMedia[]
  /** The style of the whole group of photos, such as size and border. Undefined if the entry's text contains none. */
  readonly style?: string | undefined
  /** Called when the user taps a photo or file of the group. Without this function, the tap goes to the parent element. */
  readonly onTapItem?: ((media: DiaryMedia, index: number) => void) | undefined
}

/** Shows a group of photos or files in an entry's text, in the layout that the user has chosen for it. */
export function MediaGroupLayoutWidget({ data, medias, style, onTapItem }: Props) {
  if (medias.length === 0) return null
  const onTapOf = (index: number) => {
    const media = medias[index]
    return onTapItem && media && (() => onTapItem(media, index))
  }
  // `mediaKeys` also contains the keys of missing photos and files, so an index in `medias` can't be used for it.
  const ownStyle = (media: DiaryMedia) =>
    data.mediaStyles[data.mediaKeys.find((key) => findMedia(medias, key) === media) ?? '']

  if (MediaType.isFileOrAudio(data.mediaType)) {
    const hasBorder = (media: DiaryMedia) => {
      const text = medias.length === 1 ? style : ownStyle(media)
      return !text || ImageEmbedHelper.parseImageStyle(text).showBorder
    }
    return (
      <span className={styles.list}>
        {medias.map((media, index) => (
          <MediaSingleView
            key={keyOf(media)}
            media={media}
            hasBorder={hasBorder(media)}
            onTap={onTapOf(index)}
          />
        ))}
      </span>
    )
  }

  const template = MediaGroupTemplate.resolve(data.layoutTemplate, medias.length)
  const [singleMedia] = medias
  if (singleMedia && medias.length === 1) {
    const look = style === undefined ? defaultImageStyle : ImageEmbedHelper.parseImageStyle(style)
    return <Single media={singleMedia} look={look} onTap={onTapOf(0)} />
  }
  if (MediaGroupTemplate.isColumnLayout(template)) {
    return (
      <span className={styles.list}>
        {medias.map((media, index) => {
          const text = ownStyle(media)
          const look = text ? ImageEmbedHelper.parseImageStyle(text) : defaultImageStyle
          return <Single key={keyOf(media)} media={media} look={look} onTap={onTapOf(index)} />
        })}
      </span>
    )
  }
  const cells = medias.map((media, index) => {
    const letter = String.fromCharCode(97 + index)
    const isSquare = !template.grid || template.grid.squares.includes(letter)
    return (
      <span
        key={keyOf(media)}
        className={styles.cell}
        data-square={isSquare}
        style={template.grid && { gridArea: letter }}
      >
        <MediaGridView media={media} onTap={onTapOf(index)} />
      </span>
    )
  })
  return <Cells template={template}>{cells}</Cells>
}

function Cells({
  template,
  children,
}: {
  readonly template: MediaGroupTemplate
  readonly children: ReactNode[]
}) {
  const { grid, rows } = template
  if (grid) {
    const gridTemplateAreas = grid.areas.map((row) => `"${row}"`).join(' ')
    return (
      <span className={styles.mosaic} style={{ gridTemplateColumns: grid.columns, gridTemplateAreas }}>
        {children}
      </span>
    )
  }
  const remaining = [...children]
  return (
    <span className={styles.list}>
      {rows.map(({ weights }, row) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a row is identified by its position
        <span key={row} className={styles.row} style={{ '--cells': weights.length }}>
          {remaining.splice(0, weights.length)}
        </span>
      ))}
    </span>
  )
}

/**
 * Returns a React key that stays the same when a photo is saved, which changes its path. Otherwise the picture would be loaded
 * again.
 */
const keyOf = (media: DiaryMedia) => mediaKeyOf(media) || media.path

interface SingleProps {
  readonly media: DiaryMedia
  readonly look: QuillImageStyle
  readonly onTap: (() => void) | undefined
}

/** A photo or video on its own line in an entry's text. Its height follows from its proportions or from its style. */
function Single({ media, look, onTap }: SingleProps) {
  const { width = 0, height = 0 } = media.extraInfo ?? {}
  const naturalRatio = width > 0 && height > 0 ? width / height : 1
  const shape: CSSProperties = { aspectRatio: look.ratio > 0 ? look.ratio : naturalRatio }
  return (
    <MediaButtonOrBox media={media} onTap={onTap} className={styles.single} style={shape}>
      <AppQuillImage path={thumbnailPathOf(media)} look={media.mediaType === 'video' ? videoStyle : look} />
      <MediaTypeIcon media={media} size={40} />
    </MediaButtonOrBox>
  )
}

const videoStyle: QuillImageStyle = { ...defaultImageStyle, fit: 'contain', alignment: { x: -1, y: 0 } }
