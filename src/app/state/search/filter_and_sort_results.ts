import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import type { FilterableSearchHit } from '#common/records/search/filterable_search_hit.ts'
import type { FilterInfo, SearchInfo } from '#common/records/search/search_info.ts'
import type { Tag } from '#common/records/tags/tag.ts'

type Tags = ReadonlyMap<string, Tag>

/**
 * Returns the tags by which an entry can be found: its own tags, and with `withParents` also their parents. Deleted tags don't
 * count.
 */
function searchableTags(
  { tagIds }: FilterableSearchHit,
  tags: Tags,
  withParents: boolean,
): readonly string[] {
  const searchable = tagIds.filter((id) => tags.has(id))
  if (!withParents) return searchable
  for (const id of tagIds) {
    const parent = tags.get(id)?.parentId
    if (parent && tags.has(parent) && !searchable.includes(parent)) searchable.push(parent)
  }
  return searchable
}

/**
 * Filters and sorts the entries that the core has found. Each of them gets the tags by which it can be found. A common word is
 * in thousands of entries, and the user may still be typing, so this must be fast.
 */
export function filterDiary(
  found: readonly FilterableSearchHit[],
  { displayType, tagIds, tagOr, containsSecondaryTags, orderType }: SearchInfo,
  tags: Tags,
): readonly FilterableSearchHit[] {
  const shown: { readonly diary: FilterableSearchHit; readonly time: number }[] = []
  for (const diary of found) {
    if (displayType === 'justImage' && !diary.hasMedia) continue
    if (displayType === 'justEvent' && !diary.hasText) continue
    const searchable = searchableTags(diary, tags, containsSecondaryTags)
    const has = (id: string) => searchable.includes(id)
    if (tagIds.length > 0 && !(tagOr ? tagIds.some(has) : tagIds.every(has))) continue
    shown.push({ diary: { ...diary, tagIds: searchable }, time: DiaryMapper.datetime(diary) })
  }
  const direction = orderType === 'byAddTime' ? 1 : -1
  return shown.sort((a, b) => direction * (a.time - b.time)).map(({ diary }) => diary)
}

/** Whether an entry passes every filter that the user has chosen for a search result. */
export const matchesFilters = (diary: FilterableSearchHit, filters: readonly FilterInfo[]): boolean =>
  filters.every(({ filterType, name }) =>
    filterType === 'tag' ? diary.tagIds.includes(name) : diary[filterType] === name,
  )
