import { groupBy } from '#common/collections/group_by.ts'
import { TagList } from './filter_and_sort_tags.ts'
import type { Tag } from './tag.ts'

/**
 * Arranges tags as a tree: returns the tags of the first level, sorted by name, each with its children. A child whose parent is
 * missing is listed on the first level.
 */
export function buildTagTree(tags: readonly Tag[]): readonly Tag[] {
  const firstLevel = tags.filter(({ level }) => level === 1)
  const childrenOf = groupBy(
    tags.filter(({ level }) => level === 2),
    ({ parentId }) => parentId,
  )
  const ids = new Set(firstLevel.map(({ id }) => id as string | null))
  for (const [parentId, orphans] of childrenOf) {
    if (ids.has(parentId)) continue
    firstLevel.push(...orphans)
    for (const { id } of orphans) ids.add(id)
  }
  return TagList.sortedByPinYin(firstLevel).map((tag) => {
    const children = childrenOf.get(tag.id)?.filter(({ id }) => id !== tag.id)
    if (!children) return tag
    return {
      ...tag,
      children: TagList.sortedByPinYin(children.map((child) => ({ ...child, parent: tag.tag }))),
    }
  })
}
