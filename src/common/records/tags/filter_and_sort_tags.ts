import { PinYin } from './pin_yin.ts'
import type { Tag } from './tag.ts'
import { TagMapper } from './tag_mapper.ts'

const { hasChildren, isPinned } = TagMapper

/**
 * Functions that select and sort tags. Those whose names begin with "level" take tags of the first level with their children.
 */
export const TagList = {
  findTagsByIds: (tags: readonly Tag[], ids: readonly string[]): Tag[] =>
    tags.filter(({ id }) => ids.includes(id)),

  /**
   * Sorts tags by name. Chinese names are sorted by their pronunciation, as soon as `PinYin.load` has loaded the dictionary.
   */
  sortedByPinYin(tags: readonly Tag[]): Tag[] {
    const keys = new Map(tags.map((tag) => [tag, PinYin.initials(TagMapper.orderTag(tag))]))
    const keyOf = (tag: Tag) => keys.get(tag) ?? ''
    return tags.toSorted((a, b) => (keyOf(a) < keyOf(b) ? -1 : Number(keyOf(a) > keyOf(b))))
  },

  level1ToAllTag: (tags: readonly Tag[]): Tag[] => tags.flatMap((tag) => [tag, ...tag.children]),

  /** Returns the pinned tags. A pinned child is listed on its own if its parent isn't pinned. */
  level1ToPinTag: (tags: readonly Tag[]): Tag[] =>
    tags.flatMap((tag) =>
      isPinned(tag) ? [withChildren(tag, ({ archived }) => !archived)] : tag.children.filter(isPinned),
    ),

  level1ToNormalTag: (tags: readonly Tag[]): Tag[] =>
    tags
      .filter((tag) => !isPinned(tag) && !tag.archived)
      .map((tag) => withChildren(tag, (child) => !isPinned(child) && !child.archived)),

  /**
   * Returns the archived tags. If only one child of a tag is archived, it is listed on its own; several are listed below their
   * parent.
   */
  level1ToArchivedTag: (tags: readonly Tag[]): Tag[] =>
    tags.flatMap((tag) => {
      if (tag.archived) return [withChildren(tag, (child) => !isPinned(child))]
      const archived = tag.children.filter((child) => child.archived)
      return archived.length > 1 ? [{ ...tag, children: archived }] : archived
    }),

  /**
   * Returns the tags whose names contain the keyword. A parent whose own name matches keeps all its children. Any other parent
   * keeps only the children that match.
   */
  levelToSearchTag(tags: readonly Tag[], keyword: string): Tag[] {
    const word = keyword.toLowerCase()
    const matches = ({ tag }: Tag) => tag.toLowerCase().includes(word)
    return tags
      .map((tag) => (matches(tag) ? tag : withChildren(tag, matches)))
      .filter((tag) => matches(tag) || hasChildren(tag))
  },
}

function withChildren(tag: Tag, keep: (child: Tag) => boolean): Tag {
  return { ...tag, children: tag.children.filter(keep) }
}
