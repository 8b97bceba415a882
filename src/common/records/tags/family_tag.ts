import { listOf, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { Tag } from './tag.ts'

/** A first-level tag's name with the tags that are offered below it. */
export const FamilyTag = record('FamilyTag', { parent: text(), tag: listOf(Tag) })

export type FamilyTag = ReturnType<typeof FamilyTag.of>
