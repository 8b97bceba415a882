import type { Tag } from './tag.ts'
import { TagMapper } from './tag_mapper.ts'

const { fullTag, hasChildren, hasParent, isPinned } = TagMapper

interface Search {
  /** As the user has typed it, including spaces. */
  readonly word: string
  readonly chosen: readonly string[]
  /** Whether archived tags are offered too. Pinned ones always are. */
  readonly withArchived: boolean
}

/**
 * Returns the tags that can still be chosen, in groups. Pinned tags come first, then all others. Both begin with a group of
 * single tags, followed by a group for each parent with its children.
 */
export function offeredTags(
  all: readonly Tag[],
  pinned: readonly Tag[],
  { word, chosen, withArchived }: Search,
): readonly (readonly Tag[])[] {
  const sought = word.toLowerCase()
  const isFound = (name: string) => name.toLowerCase().includes(sought)
  const isFree = ({ id }: Tag) => !chosen.includes(id)
  const isAlone = (tag: Tag) => !hasChildren(tag) && isFree(tag) && isFound(tag.tag)
  const isShown = ({ archived }: Tag) => withArchived || !archived
  const family = (parent: Tag, isOffered: (child: Tag) => boolean) => [
    ...[parent].filter((tag) => isFree(tag) && isFound(tag.tag)),
    ...parent.children.filter((child) => isFree(child) && isOffered(child)),
  ]

  const others = all.filter((tag) => !isPinned(tag) && isShown(tag))
  return [
    pinned.filter(isAlone),
    ...pinned.filter(hasChildren).map((parent) => family(parent, (child) => isFound(fullTag(child)))),
    others.filter((tag) => isAlone(tag) && !hasParent(tag)),
    ...others.filter(hasChildren).map((parent) =>
      family(parent, (child) => {
        return !isPinned(child) && isShown(child) && (isFound(child.tag) || isFound(parent.tag))
      }),
    ),
  ].filter((run) => run.length > 0)
}
