import { type ComponentType, createContext, memo, useContext } from 'react'
import { createPortal } from 'react-dom'
import { ErrorBoundary } from '#app/layers/error_boundary.tsx'
import { useSignal } from '#app/layers/use_signal.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { EmbeddedMedias } from '#app/widgets/pictures/embedded_medias.tsx'
import type { BodyInsert } from '#common/body/body_inserts.ts'
import { parseMediaGroup } from '#common/body/parse_media_group.ts'
import { SuperLinkData } from '#common/records/links/super_link_data.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { S } from '#common/texts/s.ts'
import { DividerView } from './divider_view.tsx'
import type { QuillControllerContainer } from './editor_with_body.ts'
import type { EmbedBlot } from './embed_blot.ts'
import { LinkCard } from './link_card/link_card.tsx'

/** The media of the entry that is being edited. */
export const EntryMediasContext = createContext<readonly DiaryMedia[]>([])

interface EmbedProps extends Pick<BodyInsert, 'attributes'> {
  readonly insert: Exclude<BodyInsert['insert'], string>
  /** Replaces the embed by the given one. Without an argument, deletes it. */
  readonly onChange: (insert?: BodyInsert) => void
}

const views: Readonly<Record<string, ComponentType<EmbedProps>>> = {
  divider: ({ insert: { divider } }) => <DividerView value={String(divider)} />,
  image: MediaGroup,
  'media-group': MediaGroup,
  'super-link': Link,
}

function Link({ insert, attributes, onChange }: EmbedProps) {
  const edit = async (link: SuperLinkData) => {
    const next = await NavigationHelper.editSuperLink(link)
    if (next)
      onChange({
        insert: { 'super-link': SuperLinkData.toJsonText(next) },
        ...(attributes && { attributes }),
      })
  }
  return <LinkCard text={insert['super-link']} onEdit={edit} onDelete={() => onChange()} />
}

/** A group of media in the text. A tap on one of them opens the sheet where the group is arranged. */
function MediaGroup({ insert, attributes, onChange }: EmbedProps) {
  const data = parseMediaGroup(insert)
  const arrange = async () => {
    if (!data) return
    const group = await NavigationHelper.editMediaGroup({ data, style: String(attributes?.style ?? '') })
    if (group?.data.mediaKeys.length === 0) onChange()
    else if (group) {
      const embed = { 'media-group': MediaGroupData.toJsonText(group.data) }
      onChange({ insert: embed, attributes: { ...attributes, style: group.style } })
    }
  }
  return (
    <EmbeddedMedias
      embed={insert}
      attributes={attributes}
      medias={useContext(EntryMediasContext)}
      onTapItem={() => void arrange()}
    />
  )
}

/** Draws the embeds of a document into the elements that the editor has created for them. */
export function EmbedViews({ container }: { readonly container: QuillControllerContainer }) {
  return useSignal(container.rootBlot.embeds).map((card) =>
    createPortal(<EmbedView container={container} card={card} />, card.contentNode, card.id),
  )
}

interface ViewProps {
  readonly container: QuillControllerContainer
  readonly card: EmbedBlot
}

/** Memoized, so that typing doesn't render all embeds again. */
const EmbedView = memo(({ container, card }: ViewProps) => {
  const { insert, attributes } = card.operation as EmbedProps
  const onChange = (next?: BodyInsert) => void container.replaceEmbed(card, next)
  const [kind = ''] = Object.keys(insert)
  const View = Object.hasOwn(views, kind) ? views[kind] : undefined
  const unsupported = <span>{S.unsupportedFormatContent(kind)}</span>
  if (!View) return unsupported
  return (
    // Without this error boundary, an embed that can't be rendered would replace the whole editor by an error message.
    <ErrorBoundary errorView={() => unsupported}>
      <View insert={insert} attributes={attributes} onChange={onChange} />
    </ErrorBoundary>
  )
})
