import type { CalendarDay } from '#common/time/calendar_day.ts'

/** Properties by which search results can be filtered. */
export const filterTypes = ['tag', 'mood', 'location', 'weather'] as const
export type FilterType = (typeof filterTypes)[number]

/** A value by which search results are filtered. For a tag, `name` contains the tag's id. */
export interface FilterInfo {
  readonly filterType: FilterType
  readonly name: string
}

/** Order of search results: oldest first (`byAddTime`) or newest first (`byAddTimeDesc`). */
type OrderType = 'byAddTime' | 'byAddTimeDesc'

/** What an entry must contain to be found: anything, an image, or text. */
export type DisplayType = 'eventAndImage' | 'justImage' | 'justEvent'

/** Everything that the user has entered for a search. */
export interface SearchInfo {
  /** Text that is in the search field now. */
  readonly keyword: string
  /** Text that was searched for last. It becomes empty as soon as the user edits the search field. */
  readonly searchedKeyword: string
  readonly orderType: OrderType
  readonly displayType: DisplayType
  readonly tagIds: readonly string[]
  readonly moods: readonly string[]
  /** Filters that the user has applied to the search results. */
  readonly filters: readonly FilterInfo[]
  /** Whether an entry needs only one of the tags. Otherwise it must have all of them. */
  readonly tagOr: boolean
  /** Whether an entry is also found by the children of the selected tags. */
  readonly containsSecondaryTags: boolean
  /** First day of the search; `endDate` is the last one. 0 means no limit. */
  readonly startDate: CalendarDay | 0
  readonly endDate: CalendarDay | 0
}

/** A search without any condition. */
export const emptySearch: SearchInfo = {
  keyword: '',
  searchedKeyword: '',
  orderType: 'byAddTimeDesc',
  displayType: 'eventAndImage',
  tagIds: [],
  moods: [],
  filters: [],
  tagOr: false,
  containsSecondaryTags: true,
  startDate: 0,
  endDate: 0,
}

export const SearchInfo = {
  /** Whether the search has any condition. Without one, no results are shown. */
  startSearch: ({ searchedKeyword, tagIds, moods, startDate, endDate }: SearchInfo): boolean =>
    searchedKeyword !== '' || tagIds.length > 0 || moods.length > 0 || startDate !== 0 || endDate !== 0,
}
