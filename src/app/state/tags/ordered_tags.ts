import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { TagList } from '#common/records/tags/filter_and_sort_tags.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { level1TagListProvider } from './first_level_tags_with_children.ts'

/** All tags in the order in which pages list them: each parent is followed by its children. */
class DrawerTagList extends Notifier<readonly Tag[]> {
  build(): readonly Tag[] {
    return TagList.level1ToAllTag(this.ref.watch(level1TagListProvider))
  }

  findTagsByIds(ids: readonly string[]): readonly Tag[] {
    return TagList.findTagsByIds(this.state, ids)
  }

  findTagById(id: string): Tag | undefined {
    return this.state.find((tag) => tag.id === id)
  }

  /** Finds a tag by its own name, such as "Daily", or with its parent's name, such as "Work/Daily". */
  findTagByName(name: string): Tag | undefined {
    return this.state.find((tag) => TagMapper.fullTag(tag) === name || tag.tag === name)
  }

  searchTagByName(keyword: string): readonly Tag[] {
    if (keyword === '') return []
    const word = keyword.toLowerCase()
    return this.state.filter((tag) => TagMapper.fullTag(tag).toLowerCase().includes(word))
  }
}

export const drawerTagListProvider = notifierProvider('drawerTagListProvider', () => new DrawerTagList())

/**
 * All tags by their ids. Lists of entries use this map, because there may be hundreds of tags, and each card needs some of
 * them.
 */
export const tagByIdProvider = provider<ReadonlyMap<string, Tag>>(
  'tagByIdProvider',
  (ref) => new Map(ref.watch(drawerTagListProvider).map((tag) => [tag.id, tag])),
)

export const pinnedTagListProvider = provider<readonly Tag[]>('pinnedTagListProvider', (ref) =>
  ref
    .watch(drawerTagListProvider)
    .filter(TagMapper.isPinned)
    .toSorted((a, b) => a.pinPosition - b.pinPosition),
)
