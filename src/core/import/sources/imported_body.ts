import type { Op } from 'quill-delta'
import { PlainBody } from '#common/body/plain_body.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { markdownToQuillDelta } from '#common/markdown/markdown_to_quill_delta.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import type { ImportedEntry, ImportedMedia } from '#core/import/imported_entry.ts'

type Body = Pick<ImportedEntry, 'event' | 'wordCount'> & { readonly medias: readonly ImportedMedia[] }

/** Windows ends its lines otherwise than the diary does. */
export const unixLines = (text: string): string => text.replace(/\r\n?/g, '\n')

/** Words without formats, as they stand. */
export function plainBody(text: string): Body {
  const words = unixLines(text)
  return { event: PlainBody.of(words), wordCount: words.length, medias: [] }
}

interface Shown {
  readonly medias?: readonly ImportedMedia[]
  /** The name of the one that the text shows by this address. */
  readonly shownAt?: (address: string) => string | undefined
  readonly onLost: (address: string) => void
}

/**
 * A text with the media of its entry. Those that it shows itself leave the strip below it, and pictures of the web join
 * them.
 */
export function markdownBody(text: string, { medias = [], shownAt, onLost }: Shown): Body {
  const delta = markdownToQuillDelta(text, (address) => {
    const name = shownAt?.(address) ?? (isWebLink(address) ? address : undefined)
    if (name === undefined) onLost(address)
    return name
  })
  const shown = new Set(picturesIn(delta.ops))
  const own = medias.map((media) =>
    shown.has(media.name) ? { ...media, extraInfo: asPartOfText(media.name) } : media,
  )
  return {
    event: JSON.stringify(delta.ops),
    wordCount: delta.length() - 1,
    medias: [...own, ...webPictures(delta.ops, medias.length)],
  }
}

/** A body shows only what its entry has. */
export function webPictures(operations: readonly Op[], firstPosition = 0): ImportedMedia[] {
  const links = [...new Set(picturesIn(operations))].filter(isWebLink)
  return links.map((name, index) => ({
    name,
    mediaType: 'image',
    position: firstPosition + index,
    extraInfo: asPartOfText(name),
  }))
}

export const picturesIn = (operations: readonly Op[]): string[] =>
  operations.flatMap(({ insert }) =>
    typeof insert === 'object' && typeof insert.image === 'string' ? [insert.image] : [],
  )

const asPartOfText = (name: string) => DiaryMediaExtra.of({ name, isInDiary: true })
