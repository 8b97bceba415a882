import type { Tag } from './tag.ts'
import { TagMapper } from './tag_mapper.ts'

const { fullTag, hasChildren, hasParent, isPinned } = TagMapper

interface Search {
  /** As it was typed, blanks and all. */
  readonly word: string
  readonly chosen: readonly string[]
  /** Archived tags are offered, too. Pinned ones always are. */
  readonly withArchived: boolean
}

/**
 * The tags that can still be chosen, in the runs in which they stand below one another: what is pinned, then all others;
 * first those that stand by themselves, and then one run for each family.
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
