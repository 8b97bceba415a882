/*
 * Turns the flat tag list into a sorted tree of two levels. A build returns a tree at once and
 * starts loading the pronunciations beside it; if that brings something new, the provider is
 * invalidated and the tree is built again.
 */
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { group } from '#common/collections/group.ts'
import { PinYin } from '#common/records/tags/pin_yin.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagListExt } from '#common/records/tags/tag_list.ts'
import { tagListProvider } from './tag_list.ts'

/** The tags as a tree: those of the first level, each with its children. */
export class Level1TagList extends Notifier<readonly Tag[]> {
  build(): readonly Tag[] {
    const tags = this.ref.watch(tagListProvider)
    void this.#sortBySound(tags)
    return treeOf(tags)
  }

  /** Chinese names take their places as soon as it is known how they sound. */
  async #sortBySound(tags: readonly Tag[]): Promise<void> {
    const isNews = await PinYin.load(tags.map(({ tag }) => tag))
    // The rebuild calls `load` again, so this comes to rest only when `load` reports nothing new.
    if (isNews) this.ref.invalidate(level1TagListProvider)
  }
}

export const level1TagListProvider = notifierProvider('level1TagListProvider', () => new Level1TagList())

function treeOf(tags: readonly Tag[]): readonly Tag[] {
  const firstLevel = tags.filter(({ level }) => level === 1)
  const childrenOf = group(
    tags.filter(({ level }) => level === 2),
    ({ parentId }) => parentId,
  )
  // Typed with null because a `parentId` may be null. Null isn't among the ids, so a second-level
  // tag without a parent counts as an orphan below.
  const ids = new Set(firstLevel.map(({ id }) => id as string | null))
  for (const [parentId, orphans] of childrenOf) {
    if (ids.has(parentId)) continue
    firstLevel.push(...orphans)
    // A lifted orphan can be a parent itself: a group that comes later and names it stays beneath
    // it.
    for (const { id } of orphans) ids.add(id)
  }
  return TagListExt.sortedByPinYin(firstLevel).map((tag) => {
    // A tag that names itself as its parent was lifted above. Without this filter it would also
    // appear as its own child.
    const children = childrenOf.get(tag.id)?.filter(({ id }) => id !== tag.id)
    if (!children) return tag
    return {
      ...tag,
      children: TagListExt.sortedByPinYin(children.map((child) => ({ ...child, parent: tag.tag }))),
    }
  })
}
