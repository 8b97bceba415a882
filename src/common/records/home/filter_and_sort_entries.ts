import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import { HomeDiaryType, HomeEntryList } from './home_entry_lists.ts'
import type { HomePageConfig, StarDiaryConfig } from './home_page_config.ts'
import type { AppCommentDiaryOrder, AppDiaryOrder, AppStarDiaryOrder } from './list_orders.ts'

type OrderField = {
  [Field in keyof HomePageConfig]: HomePageConfig[Field] extends AppDiaryOrder ? Field : never
}[keyof HomePageConfig]

const orderFields: Partial<Record<number, OrderField>> = {
  [HomeEntryList.all]: 'allDiaryOrder',
  [HomeEntryList.thisDayThatYear]: 'thisDayThatYearOrder',
  [HomeEntryList.capsules]: 'timeCapsuleOrder',
  [HomeEntryList.untagged]: 'noTagDiaryOrder',
}

/**
 * Returns the field of the home page's settings that says whether a list is sorted newest or oldest first. Returns null for
 * lists without such a field.
 */
export const orderSettingOf = (mode: HomeDiaryType): OrderField | null =>
  HomeDiaryType.isTag(mode) ? 'tagDiaryOrder' : (orderFields[mode.type] ?? null)

interface Order {
  readonly newestFirst: boolean
  /** Returns a value by which entries are sorted first, the smallest first. Entries with the same value are sorted by time. */
  readonly rank?: (diary: DiaryOutline) => number
}

const starOrders: Readonly<Record<AppStarDiaryOrder, Order>> = {
  byDiaryTimeToPast: { newestFirst: true },
  byDiaryTimeToNow: { newestFirst: false },
  byStarCount: { newestFirst: true, rank: ({ star }) => star },
  byStarCountDesc: { newestFirst: true, rank: ({ star }) => -star },
}

/**
 * Returns the value by which an entry is sorted in a list by comment time. An entry whose only comment has just been deleted
 * comes last in both orders.
 */
const lastIfUncommented = (commentTime: number, rank: number) => (commentTime === 0 ? Number.MAX_VALUE : rank)

const commentOrders: Readonly<Record<AppCommentDiaryOrder, Order>> = {
  byDiaryTimeToPast: { newestFirst: true },
  byDiaryTimeToNow: { newestFirst: false },
  byCommentTimeToPast: {
    newestFirst: true,
    rank: ({ commentTime }) => lastIfUncommented(commentTime, -commentTime),
  },
  byCommentTimeToNow: {
    newestFirst: false,
    rank: ({ commentTime }) => lastIfUncommented(commentTime, commentTime),
  },
}

function orderOf(config: HomePageConfig, daysNewestFirst: boolean): Order {
  const { homeDiaryType: mode, commentOrder, starDiaryConfig } = config
  if (mode.type === HomeEntryList.calendar) return { newestFirst: daysNewestFirst }
  if (mode.type === HomeEntryList.commented) return commentOrders[commentOrder]
  if (mode.type === HomeEntryList.starred) return starOrders[starDiaryConfig.order]
  return { newestFirst: config[orderSettingOf(mode) ?? 'tagDiaryOrder'] === 'byTimeToPast' }
}

/** Filters and sorts entries as the home page shows them. Entries with the same time always come in the same order. */
export function filterAndSortEntries(
  diaries: readonly DiaryOutline[],
  config: HomePageConfig,
  daysNewestFirst: boolean,
): readonly DiaryOutline[] {
  const { newestFirst, rank = () => 0 } = orderOf(config, daysNewestFirst)
  const direction = newestFirst ? -1 : 1
  return diaries
    .filter(isShownBy(config))
    .map((diary) => ({ diary, rank: rank(diary), shownAt: DiaryMapper.datetime(diary) }))
    .sort(
      (a, b) =>
        a.rank - b.rank ||
        direction * (a.shownAt - b.shownAt) ||
        direction * (a.diary.time - b.diary.time) ||
        direction * (a.diary.id < b.diary.id ? -1 : 1),
    )
    .map(({ diary }) => diary)
}

function isShownBy({ homeDiaryType: mode, starDiaryConfig }: HomePageConfig) {
  return ({ date, star }: DiaryOutline): boolean => {
    if (mode.filterCalendar && mode.calendarDate !== null) return date === mode.calendarDate
    return mode.type !== HomeEntryList.starred || matchesStars(star, starDiaryConfig)
  }
}

const matchesStars = (star: number, { starFilter, star: wantedStars, starOp }: StarDiaryConfig): boolean =>
  starFilter === 'all' ||
  (starOp === -1 ? star < wantedStars : starOp === 1 ? star > wantedStars : star === wantedStars)
