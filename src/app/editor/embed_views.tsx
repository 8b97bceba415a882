import { type ComponentType, createContext, memo, useContext } from 'react'
import { createPortal } from 'react-dom'
import { useSignal } from '#app/layers/use_signal.ts'
import { EmbeddedMedias } from '#app/widgets/pictures/embedded_medias.tsx'
import type { Insert } from '#common/body/insert.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { DividerView } from './divider_view.tsx'
import type { Page } from './page.ts'

/** The media of the entry whose text is written. */
export const EntryMedias = createContext<readonly DiaryMedia[]>([])

interface EmbedProps extends Pick<Insert, 'attributes'> {
  readonly insert: Exclude<Insert['insert'], string>
}

const views: Readonly<Record<string, ComponentType<EmbedProps>>> = {
  divider: ({ insert: { divider } }) => <DividerView value={String(divider)} />,
  image: MediaGroup,
  'media-group': MediaGroup,
}

function MediaGroup({ insert, attributes }: EmbedProps) {
  return <EmbeddedMedias embed={insert} attributes={attributes} medias={useContext(EntryMedias)} />
}

/** Draws the embeds of a document, each into the place that the editor keeps for it. */
export function EmbedViews({ page }: { readonly page: Page }) {
  return useSignal(page.cards).map((card) =>
    createPortal(<EmbedView operation={card.domNode.dataset.operation ?? ''} />, card.contentNode, card.id),
  )
}

/** Typing draws none of them anew. */
const EmbedView = memo(({ operation }: { readonly operation: string }) => {
  const { insert, attributes } = JSON.parse(operation) as EmbedProps
  const [kind = ''] = Object.keys(insert)
  const View = Object.hasOwn(views, kind) ? views[kind] : undefined
  return View ? (
    <View insert={insert} attributes={attributes} />
  ) : (
    <span>{S.unsupportedFormatContent(kind)}</span>
  )
})
