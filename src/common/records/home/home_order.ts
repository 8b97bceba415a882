import type { AppDiaryOrder } from '#common/records/entries/app_diary_order.ts'
import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import type { DiaryOutline } from '#common/records/entries/diary_outline.ts'
import { HomeDiaryType, HomeMode } from './home_diary_type.ts'
import type { HomePageConfig, StarDiaryConfig } from './home_page_config.ts'

type OrderField = {
  [Field in keyof HomePageConfig]: HomePageConfig[Field] extends AppDiaryOrder ? Field : never
}[keyof HomePageConfig]

const orderFields: Partial<Record<number, OrderField>> = {
  [HomeMode.all]: 'allDiaryOrder',
  [HomeMode.thisDayThatYear]: 'thisDayThatYearOrder',
  [HomeMode.capsules]: 'timeCapsuleOrder',
  [HomeMode.untagged]: 'noTagDiaryOrder',
}

/** Which field holds the order of a list that knows no other than the two ways through time. */
export const orderFieldOf = (mode: HomeDiaryType): OrderField | null =>
  HomeDiaryType.isTag(mode) ? 'tagDiaryOrder' : (orderFields[mode.type] ?? null)

/**
 * The entries as the home page shows them: filtered, and in the order that the person has chosen for what it lists. Two
 * of the same minute always come in the same order.
 */
export function inHomeOrder(
  diaries: readonly DiaryOutline[],
  config: HomePageConfig,
  daysNewestFirst: boolean,
): readonly DiaryOutline[] {
  const rank = rankIn(config)
  const way = goesToPast(config, daysNewestFirst) ? -1 : 1
  return diaries
    .filter(isShownBy(config))
    .map((diary) => ({ diary, rank: rank(diary), shownAt: DiaryMapper.datetime(diary) }))
    .sort(
      (a, b) =>
        a.rank - b.rank ||
        way * (a.shownAt - b.shownAt) ||
        way * (a.diary.time - b.diary.time) ||
        way * (a.diary.id < b.diary.id ? -1 : 1),
    )
    .map(({ diary }) => diary)
}

function goesToPast(config: HomePageConfig, daysNewestFirst: boolean): boolean {
  const { homeDiaryType: mode, commentOrder, starDiaryConfig } = config
  if (mode.type === HomeMode.calendar) return daysNewestFirst
  if (mode.type === HomeMode.commented)
    return commentOrder === 'byDiaryTimeToPast' || commentOrder === 'byCommentTimeToPast'
  if (mode.type === HomeMode.starred) return starDiaryConfig.order !== 'byDiaryTimeToNow'
  return config[orderFieldOf(mode) ?? 'tagDiaryOrder'] === 'byTimeToPast'
}

/** What counts before an entry's own time, the smallest first. */
function rankIn({ homeDiaryType: { type }, commentOrder, starDiaryConfig }: HomePageConfig) {
  return ({ star, commentTime }: DiaryOutline): number => {
    if (type === HomeMode.starred && starDiaryConfig.order === 'byStarCount') return star
    if (type === HomeMode.starred && starDiaryConfig.order === 'byStarCountDesc') return -star
    // An entry whose last comment was deleted just now comes last, whichever way the others go.
    const isByComment = type === HomeMode.commented && commentOrder.startsWith('byComment')
    if (isByComment && commentTime === 0) return Number.MAX_VALUE
    if (isByComment) return commentOrder === 'byCommentTimeToPast' ? -commentTime : commentTime
    return 0
  }
}

function isShownBy({ homeDiaryType: mode, starDiaryConfig }: HomePageConfig) {
  return ({ date, star }: DiaryOutline): boolean => {
    if (mode.filterCalendar && mode.calendarDate !== null) return date === mode.calendarDate
    return mode.type !== HomeMode.starred || hasWantedStars(star, starDiaryConfig)
  }
}

const hasWantedStars = (star: number, { starFilter, star: wanted, starOp }: StarDiaryConfig): boolean =>
  starFilter === 'all' || (starOp === -1 ? star < wanted : starOp === 1 ? star > wanted : star === wanted)
