import { DividerView } from '#app/editor/divider_view.tsx'
import { LinkCard } from '#app/editor/link_card/link_card.tsx'
import { onTapMediaInText } from '#app/widgets/media/on_tap_media.ts'
import { EmbeddedMedias } from '#app/widgets/pictures/embedded_medias.tsx'
import type { BodyInsert } from '#common/body/body_inserts.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'

interface Props {
  readonly embed: Exclude<BodyInsert['insert'], string>
  readonly attributes: BodyInsert['attributes']
  readonly medias: readonly DiaryMedia[]
}

/** Renders an embed in an entry's text, such as a divider, pictures or a link. */
export function EmbedView({ embed, attributes, medias }: Props) {
  const [[kind = '', value] = []] = Object.entries(embed)
  if (kind === 'divider') return <DividerView value={String(value)} />
  if (kind === 'image' || kind === 'media-group') {
    return (
      <EmbeddedMedias embed={embed} attributes={attributes} medias={medias} onTapItem={onTapMediaInText} />
    )
  }
  if (kind === 'super-link') return <LinkCard text={value} />
  return <span>{S.unsupportedFormatContent(kind)}</span>
}
