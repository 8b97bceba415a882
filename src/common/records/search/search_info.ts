import type { CalendarDay } from '#common/time/calendar_day.ts'

/** Properties by which search results can be filtered. */
export const filterTypes = ['tag', 'mood', 'location', 'weather'] as const
export type FilterType = (typeof filterTypes)[number]

/** A value by which results are filtered. For a tag, `name` is its id. */
export interface FilterInfo {
  readonly filterType: FilterType
  readonly name: string
}

/** Order of the results: oldest first, or newest first. */
type OrderType = 'byAddTime' | 'byAddTimeDesc'

/** What an entry must have: anything, an image, or text. */
export type DisplayType = 'eventAndImage' | 'justImage' | 'justEvent'

/** Everything that the user has entered for a search. */
export interface SearchInfo {
  /** Text in the search field. */
  readonly keyword: string
  /** Text of the last search. Empty as soon as the field is edited. */
  readonly searchedKeyword: string
  readonly orderType: OrderType
  readonly displayType: DisplayType
  readonly tagIds: readonly string[]
  readonly moods: readonly string[]
  /** Filters that the user has applied to the results. */
  readonly filters: readonly FilterInfo[]
  /** Whether one of the tags is enough. Otherwise an entry must have all of them. */
  readonly tagOr: boolean
  /** Whether the children of a tag count too. */
  readonly containsSecondaryTags: boolean
  /** Both days are included; 0 leaves an end open. */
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
