import type { FilterableSearchHit } from '#common/records/search/filterable_search_hit.ts'
import type { FilterInfo, FilterType } from '#common/records/search/search_info.ts'

/** Number of found entries for each tag, mood, place, weather and number of stars. */
export type SearchDiscover = Readonly<Record<FilterType | 'star', ReadonlyMap<string, number>>>

export const SearchDiscover = {
  hasDiscover: (discover: SearchDiscover): boolean => Object.values(discover).some(({ size }) => size > 0),

  countOf: (discover: SearchDiscover, { filterType, name }: FilterInfo): number =>
    discover[filterType].get(name) ?? 0,
}

/**
 * Counts the entries for each value by which the user can filter them. Each entry counts once per value, so the number is the
 * length of the filtered list.
 */
export function findDiscover(diaries: readonly FilterableSearchHit[]): SearchDiscover {
  const discover = {
    tag: new Map<string, number>(),
    mood: new Map<string, number>(),
    location: new Map<string, number>(),
    weather: new Map<string, number>(),
    star: new Map<string, number>(),
  }
  const count = (kind: keyof typeof discover, value: string) => {
    if (value !== '') discover[kind].set(value, (discover[kind].get(value) ?? 0) + 1)
  }
  for (const { tagIds, mood, location, weather, star } of diaries) {
    for (const tagId of tagIds) count('tag', tagId)
    count('mood', mood)
    count('location', location)
    count('weather', weather)
    count('star', star === 0 ? '' : String(star))
  }
  return discover
}
