import Delta, { type Op } from 'quill-delta'
import { Logger } from '#common/logging/logger.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { graphemesOf } from '#common/text/graphemes_of.ts'
import { S } from '#common/texts/s.ts'
import { ExactJson } from './exact_json.ts'
import { exactInsertsOf, type Insert, insertsOf } from './insert.ts'

const logger = new Logger('QuillDocumentHelper')

/** What is read of an entry's stored body to draw it, to copy it, and to find its media. */
export const QuillDocumentHelper = {
  /**
   * Texts and embeds with their formats, for whoever draws or converts a body. It never fails: what is no document is
   * shown as the text that it is, so that nobody's words go out of sight.
   */
  diaryToDocument(body: string): Delta {
    const inserts = insertsOf(body)
    if (inserts && inserts.length > 0) return new Delta(inserts as Op[])
    if (inserts) return new Delta().insert('\n')
    logger.severe(`A body of ${body.length} characters can't be read`)
    return new Delta().insert(`${body}\n`)
  },

  /** For cards, widgets and copies. Each line ends with a break; callers trim it. */
  diaryToPlainText(body: string): string {
    const { ops } = QuillDocumentHelper.diaryToDocument(body)
    const text = (ops as Insert[]).map(({ insert }) =>
      typeof insert === 'string' ? insert : embedText(insert),
    )
    return text.join('').replace(/[^\n]$/, '$&\n')
  },

  /** The keys of all media that a body shows, in their order. */
  embedImages(body: string): readonly string[] {
    return (insertsOf(body) ?? []).flatMap(({ insert }) =>
      typeof insert === 'string' ? [] : mediaKeysOf(insert),
    )
  },

  /** Older versions put single pictures into the text. The answer has a group of one in the place of each. */
  migrateImageEmbedsToMediaGroup(body: string): string {
    if (!body.includes('"image"')) return body
    const inserts = insertsOf(body) && exactInsertsOf(body)
    const isOldImage = ({ insert }: Insert) => typeof insert !== 'string' && 'image' in insert
    const images = inserts?.filter(isOldImage).map(({ insert }) => (insert as { image: unknown }).image) ?? []
    if (!inserts || images.length === 0 || !images.every((key) => typeof key === 'string')) return body
    return ExactJson.stringify(
      inserts.map((operation) => {
        if (!isOldImage(operation)) return operation
        const { attributes, insert, ...rest } = operation
        return { insert: groupOf((insert as { image: string }).image), ...rest }
      }),
    )
  },
}

function groupOf(key: string): Insert['insert'] {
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

/** A short one is drawn along the whole line, and never cut within an emoji. */
function dividerText(divider: string): string {
  if (divider === '') return ''
  if (['---', '-', 'hr'].includes(divider)) return '\n---'
  if (divider.length > 5) return `\n${divider}`
  const letters = graphemesOf(divider.repeat(5))
  return `\n${letters.slice(0, 5).join('')}`
}
