import Delta, { type Op } from 'quill-delta'
import type { BodyInsert } from '#common/body/body_inserts.ts'
import { parseMediaGroup } from '#common/body/parse_media_group.ts'
import { maxMediaGroupSize } from '#common/editing/apply_media_group_edit.ts'
import { MediaGroupTemplate } from '#common/pictures/media_group_template.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'

/**
 * Merges two versions of a group of photos or other media that two devices have changed. Each file appears once in the result.
 * Returns undefined if the operations aren't groups of the same type, or have no file in common.
 */
export function mergeMediaGroups(first: Op | undefined, second: Op | undefined): Delta | undefined {
  const [own, other] = [first, second].map((op) => {
    const { card } = Object(op?.insert)
    const embed = typeof card === 'string' ? (JSON.parse(card) as BodyInsert) : undefined
    const group = typeof embed?.insert === 'object' ? parseMediaGroup(embed.insert) : undefined
    return group && { embed, group }
  })
  if (!own || !other || own.group.mediaType !== other.group.mediaType) return undefined
  const { mediaKeys, layoutTemplate } = own.group
  if (!other.group.mediaKeys.some((key) => mediaKeys.includes(key))) return undefined

  const keys = [...new Set([...mediaKeys, ...other.group.mediaKeys])]
  const mediaStyles = { ...other.group.mediaStyles, ...own.group.mediaStyles }
  const joined = new Delta()
  for (let from = 0; from < keys.length; from += maxMediaGroupSize) {
    const part = keys.slice(from, from + maxMediaGroupSize)
    const { id } = MediaGroupTemplate.resolve(layoutTemplate, part.length)
    const group = MediaGroupData.of({ ...own.group, mediaKeys: part, mediaStyles, layoutTemplate: id })
    const insert = { 'media-group': MediaGroupData.toJsonText(group) }
    if (from > 0) joined.insert('\n')
    joined.insert({ card: JSON.stringify({ ...own.embed, insert }) })
  }
  return joined
}
