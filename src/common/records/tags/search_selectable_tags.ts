import type { Tag } from './tag.ts'
import { TagMapper } from './tag_mapper.ts'

const { fullTag, hasChildren, hasParent, isPinned } = TagMapper

interface Search {
  /** Text by which the user searches for a tag, exactly as typed, including spaces. */
  readonly word: string
  readonly chosen: readonly string[]
  /** Whether archived tags are offered too. Pinned tags are always offered. */
  readonly withArchived: boolean
}

/**
 * Returns the tags that the user can still choose, in groups. Pinned tags come first, then all others. Both parts begin with a
 * group of tags without children, followed by a group for each parent with its children.
 */
export function searchSelectableTags(
  all: readonly Tag[],
  pinned: readonly Tag[],
  { word, chosen, withArchived }: Search,
): readonly (readonly Tag[])[] {
  const query = word.toLowerCase()
  const matches = (name: string) => name.toLowerCase().includes(query)
  const isNotChosen = ({ id }: Tag) => !chosen.includes(id)
  const isSingleMatch = (tag: Tag) => !hasChildren(tag) && isNotChosen(tag) && matches(tag.tag)
  const isShown = ({ archived }: Tag) => withArchived || !archived
  const family = (parent: Tag, isOffered: (child: Tag) => boolean) => [
    ...[parent].filter((tag) => isNotChosen(tag) && matches(tag.tag)),
    ...parent.children.filter((child) => isNotChosen(child) && isOffered(child)),
  ]

  const others = all.filter((tag) => !isPinned(tag) && isShown(tag))
  return [
    pinned.filter(isSingleMatch),
    ...pinned.filter(hasChildren).map((parent) => family(parent, (child) => matches(fullTag(child)))),
    others.filter((tag) => isSingleMatch(tag) && !hasParent(tag)),
    ...others.filter(hasChildren).map((parent) =>
      family(parent, (child) => {
        return !isPinned(child) && isShown(child) && (matches(child.tag) || matches(parent.tag))
      }),
    ),
  ].filter((group) => group.length > 0)
}
