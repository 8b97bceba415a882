import type { Op } from 'quill-delta'
import { bodyFromPlainText } from '#common/body/body_from_plain_text.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { markdownToQuillDelta } from '#common/markdown/markdown_to_quill_delta.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import type { ImportedEntry, ImportedMedia } from '#core/import/imported_entry.ts'

type Body = Pick<ImportedEntry, 'event' | 'wordCount'> & { readonly medias: readonly ImportedMedia[] }

/** Replaces all line breaks by "\n", including those in files from Windows. */
export const toUnixLineBreaks = (text: string): string => text.replace(/\r\n?/g, '\n')

/** Converts a text without formatting to the body of an entry. */
export function plainTextToBody(text: string): Body {
  const words = toUnixLineBreaks(text)
  return { event: bodyFromPlainText(words), wordCount: words.length, medias: [] }
}

interface Shown {
  readonly medias?: readonly ImportedMedia[]
  /** Returns the name of the media file to which an address in the text refers, or undefined if there is none. */
  readonly nameOfShown?: (address: string) => string | undefined
  readonly onMissing: (address: string) => void
}

/**
 * Converts a Markdown text to the body of an entry. The entry's media that the text shows are marked, so that they aren't shown
 * below it again. Pictures from the web are added to the media.
 */
export function markdownToBody(text: string, { medias = [], nameOfShown, onMissing }: Shown): Body {
  const delta = markdownToQuillDelta(text, (address) => {
    const name = nameOfShown?.(address) ?? (isWebLink(address) ? address : undefined)
    if (name === undefined) onMissing(address)
    return name
  })
  const shown = new Set(picturesIn(delta.ops))
  const own = medias.map((media) =>
    shown.has(media.name) ? { ...media, extraInfo: inTextInfo(media.name) } : media,
  )
  return {
    event: JSON.stringify(delta.ops),
    wordCount: delta.length() - 1,
    medias: [...own, ...mediaOfWebPictures(delta.ops, medias.length)],
  }
}

/** Returns media for the web pictures in a text. A text can only show pictures that belong to the media of its entry. */
export function mediaOfWebPictures(operations: readonly Op[], firstPosition = 0): ImportedMedia[] {
  const links = [...new Set(picturesIn(operations))].filter(isWebLink)
  return links.map((name, index) => ({
    name,
    mediaType: 'image',
    position: firstPosition + index,
    extraInfo: inTextInfo(name),
  }))
}

export const picturesIn = (operations: readonly Op[]): string[] =>
  operations.flatMap(({ insert }) =>
    typeof insert === 'object' && typeof insert.image === 'string' ? [insert.image] : [],
  )

const inTextInfo = (name: string) => DiaryMediaExtra.of({ name, isInDiary: true })
