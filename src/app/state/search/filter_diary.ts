import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import type { FoundDiary } from '#common/records/search/found_diary.ts'
import type { FilterInfo, SearchInfo } from '#common/records/search/search_info.ts'
import type { Tag } from '#common/records/tags/tag.ts'

type Tags = ReadonlyMap<string, Tag>

/** The tags by which an entry is found: its own that live, and with them those above, if the person wants that. */
function countedTags({ tagIds }: FoundDiary, tags: Tags, withParents: boolean): readonly string[] {
  const own = tagIds.flatMap((id) => tags.get(id) ?? [])
  const parents = withParents ? own.flatMap(({ parentId }) => (tags.has(parentId ?? '') ? parentId : [])) : []
  return [...new Set([...own.map(({ id }) => id), ...parents])] as string[]
}

/** What a search shows of the entries that the core has found, in its order. Each bears the tags that it counts for. */
export function filterDiary(
  found: readonly FoundDiary[],
  { displayType, tagIds, tagOr, containsSecondaryTags, orderType }: SearchInfo,
  tags: Tags,
): readonly FoundDiary[] {
  const way = orderType === 'byAddTime' ? 1 : -1
  return found
    .map((diary) => ({ ...diary, tagIds: countedTags(diary, tags, containsSecondaryTags) }))
    .filter((diary) => {
      if (displayType === 'justImage' && !diary.hasMedia) return false
      if (displayType === 'justEvent' && !diary.hasText) return false
      const has = (id: string) => diary.tagIds.includes(id)
      return tagIds.length === 0 || (tagOr ? tagIds.some(has) : tagIds.every(has))
    })
    .map((diary) => ({ diary, shownAt: DiaryMapper.datetime(diary) }))
    .sort((a, b) => way * (a.shownAt - b.shownAt))
    .map(({ diary }) => diary)
}

/** Every filter narrows what the others have left. */
export const passes = (diary: FoundDiary, filters: readonly FilterInfo[]): boolean =>
  filters.every(({ filterType, name }) =>
    filterType === 'tag' ? diary.tagIds.includes(name) : diary[filterType] === name,
  )
