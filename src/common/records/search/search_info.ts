import type { DayMs } from '#common/time/day_ms.ts'

/** What a found entry can be narrowed by. */
export const filterTypes = ['tag', 'mood', 'location', 'weather'] as const
export type FilterType = (typeof filterTypes)[number]

/** One value that the result is narrowed to; a tag goes by its id. */
export interface FilterInfo {
  readonly filterType: FilterType
  readonly name: string
}

/** From the oldest entry on, or from the newest. */
type OrderType = 'byAddTime' | 'byAddTimeDesc'

/** What an entry must have: anything, a picture, or words. */
export type DisplayType = 'eventAndImage' | 'justImage' | 'justEvent'

/** All that the person asks a search for. */
export interface SearchInfo {
  /** What stands in the field. */
  readonly keyword: string
  /** What was searched last; empty as soon as the field is edited. */
  readonly searchedKeyword: string
  readonly orderType: OrderType
  readonly displayType: DisplayType
  readonly tagIds: readonly string[]
  readonly moods: readonly string[]
  /** What the person has narrowed the result to. */
  readonly filters: readonly FilterInfo[]
  /** Whether one of the tags is enough. */
  readonly tagOr: boolean
  /** Whether a tag stands for those below it too. */
  readonly containsSecondaryTags: boolean
  /** Both days belong to it; 0 leaves an end open. */
  readonly startDate: DayMs | 0
  readonly endDate: DayMs | 0
}

/** Asks for nothing yet. */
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
  /** Whether it asks for anything, so that there is a result to show. */
  startSearch: ({ searchedKeyword, tagIds, moods, startDate, endDate }: SearchInfo): boolean =>
    searchedKeyword !== '' || tagIds.length > 0 || moods.length > 0 || startDate !== 0 || endDate !== 0,
}
