import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import type { FoundDiary } from '#common/records/search/found_diary.ts'
import type { FilterInfo, SearchInfo } from '#common/records/search/search_info.ts'
import type { Tag } from '#common/records/tags/tag.ts'

type Tags = ReadonlyMap<string, Tag>

/** The tags by which an entry is found: its own that live, and with them those above, if the person wants that. */
function countedTags({ tagIds }: FoundDiary, tags: Tags, withParents: boolean): readonly string[] {
  const counted = tagIds.filter((id) => tags.has(id))
  if (!withParents) return counted
  for (const id of tagIds) {
    const parent = tags.get(id)?.parentId
    if (parent && tags.has(parent) && !counted.includes(parent)) counted.push(parent)
  }
  return counted
}

/**
 * What a search shows of the entries that the core has found, in its order. Each bears the tags that it counts for.
 * A common word is in all of them, and somebody may still be typing: every step of this counts ten thousand times.
 */
export function filterDiary(
  found: readonly FoundDiary[],
  { displayType, tagIds, tagOr, containsSecondaryTags, orderType }: SearchInfo,
  tags: Tags,
): readonly FoundDiary[] {
  const shown: { readonly diary: FoundDiary; readonly shownAt: number }[] = []
  for (const diary of found) {
    if (displayType === 'justImage' && !diary.hasMedia) continue
    if (displayType === 'justEvent' && !diary.hasText) continue
    const counted = countedTags(diary, tags, containsSecondaryTags)
    const has = (id: string) => counted.includes(id)
    if (tagIds.length > 0 && !(tagOr ? tagIds.some(has) : tagIds.every(has))) continue
    shown.push({ diary: { ...diary, tagIds: counted }, shownAt: DiaryMapper.datetime(diary) })
  }
  const way = orderType === 'byAddTime' ? 1 : -1
  return shown.sort((a, b) => way * (a.shownAt - b.shownAt)).map(({ diary }) => diary)
}

/** Every filter narrows what the others have left. */
export const matchesFilters = (diary: FoundDiary, filters: readonly FilterInfo[]): boolean =>
  filters.every(({ filterType, name }) =>
    filterType === 'tag' ? diary.tagIds.includes(name) : diary[filterType] === name,
  )
