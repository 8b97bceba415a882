import { type ComponentType, memo } from 'react'
import { createPortal } from 'react-dom'
import { useSignal } from '#app/layers/use_signal.ts'
import type { Insert } from '#common/body/insert.ts'
import { S } from '#common/texts/s.ts'
import { DividerView } from './divider_view.tsx'
import { MediaGroupEmbed } from './media_group_embed.tsx'
import type { Page } from './page.ts'

export interface EmbedProps {
  readonly insert: Exclude<Insert['insert'], string>
}

const views: Readonly<Record<string, ComponentType<EmbedProps>>> = {
  divider: ({ insert: { divider } }) => <DividerView value={String(divider)} />,
  image: MediaGroupEmbed,
  'media-group': MediaGroupEmbed,
}

/** Draws the embeds of a document, each into the place that the editor keeps for it. */
export function EmbedViews({ page }: { readonly page: Page }) {
  return useSignal(page.cards).map((card) =>
    createPortal(<EmbedView operation={card.domNode.dataset.operation ?? ''} />, card.contentNode, card.id),
  )
}

/** Typing draws none of them anew. */
const EmbedView = memo(({ operation }: { readonly operation: string }) => {
  const { insert } = JSON.parse(operation) as { insert: EmbedProps['insert'] }
  const [kind = ''] = Object.keys(insert)
  const View = Object.hasOwn(views, kind) ? views[kind] : undefined
  return View ? <View insert={insert} /> : <span>{S.unsupportedFormatContent(kind)}</span>
})
