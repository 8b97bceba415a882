import Delta, { type Op } from 'quill-delta'
import { Logger } from '#common/logging/logger.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { graphemesOf } from '#common/text/graphemes_of.ts'
import { S } from '#common/texts/s.ts'
import { type BodyInsert, parseInserts, parseInsertsLosslessly } from './body_inserts.ts'
import { LosslessJson } from './lossless_json.ts'

const logger = new Logger('QuillDocumentHelper')

/** Reads text and media from an entry's stored body. */
export const QuillDocumentHelper = {
  /**
   * Returns the document of a stored body: text and embeds with their formats. Never fails: a body that can't be read is
   * returned as plain text, so that the user still sees it.
   */
  diaryToDocument(body: string): Delta {
    const inserts = parseInserts(body)
    if (inserts && inserts.length > 0) return new Delta(inserts as Op[])
    if (inserts) return new Delta().insert('\n')
    logger.severe(`A body of ${body.length} characters can't be read`)
    return new Delta().insert(`${body}\n`)
  },

  /**
   * Returns an entry's plain text for cards, widgets and the clipboard. The text always ends with a line break, which callers
   * remove.
   */
  diaryToPlainText(body: string): string {
    const { ops } = QuillDocumentHelper.diaryToDocument(body)
    const text = (ops as BodyInsert[]).map(({ insert }) =>
      typeof insert === 'string' ? insert : embedText(insert),
    )
    return text.join('').replace(/[^\n]$/, '$&\n')
  },

  /** Returns the keys of all photos and other media in an entry's body, in the order of the text. */
  embedImages(body: string): readonly string[] {
    return (parseInserts(body) ?? []).flatMap(({ insert }) =>
      typeof insert === 'string' ? [] : mediaKeysOf(insert),
    )
  },

  /** Replaces single images in an entry's body, as older app versions stored them, by media groups with one image. */
  migrateImageEmbedsToMediaGroup(body: string): string {
    if (!body.includes('"image"')) return body
    const inserts = parseInserts(body) && parseInsertsLosslessly(body)
    const isOldImage = ({ insert }: BodyInsert) => typeof insert !== 'string' && 'image' in insert
    const images = inserts?.filter(isOldImage).map(({ insert }) => (insert as { image: unknown }).image) ?? []
    if (!inserts || images.length === 0 || !images.every((key) => typeof key === 'string')) return body
    return LosslessJson.stringify(
      inserts.map((operation) => {
        if (!isOldImage(operation)) return operation
        const { attributes, insert, ...rest } = operation
        return { insert: singleImageGroup((insert as { image: string }).image), ...rest }
      }),
    )
  },
}

function singleImageGroup(key: string): BodyInsert['insert'] {
  const group = MediaGroupData.of({ mediaKeys: [key], mediaType: 'image', layoutTemplate: 'c1_full' })
  return { 'media-group': MediaGroupData.toJsonText(group) }
}

function mediaKeysOf({ image, 'media-group': group }: Readonly<Record<string, unknown>>): readonly string[] {
  if (typeof image === 'string') return [image]
  const data = typeof group === 'string' ? tryParseJson(group) : undefined
  const keys = isJsonObject(data) ? data.mediaKeys : undefined
  return Array.isArray(keys) ? keys.filter((key) => typeof key === 'string') : []
}

function embedText(embed: Readonly<Record<string, unknown>>): string {
  if ('divider' in embed) return dividerText(String(embed.divider))
  return 'image' in embed ? `\n[${S.imagePlaceholder}]` : '\ufffc'
}

/**
 * Returns the text of a divider, a line of characters between parts of an entry. A short divider is repeated until it has five
 * characters. An emoji is never cut in half.
 */
function dividerText(divider: string): string {
  if (divider === '') return ''
  if (['---', '-', 'hr'].includes(divider)) return '\n---'
  if (divider.length > 5) return `\n${divider}`
  const characters = graphemesOf(divider.repeat(5))
  return `\n${characters.slice(0, 5).join('')}`
}
