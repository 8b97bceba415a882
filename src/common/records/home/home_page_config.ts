import { appCommentDiaryOrders } from '#common/records/comments/app_comment_diary_order.ts'
import { appDiaryOrders } from '#common/records/entries/app_diary_order.ts'
import { integer, nested, oneOf, real } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { HomeDiaryType, HomeMode } from './home_diary_type.ts'

/** Orders for a list of starred entries. The last two sort by the number of stars, fewest first and most first. */
const appStarDiaryOrders = [
  'byDiaryTimeToPast',
  'byDiaryTimeToNow',
  'byStarCount',
  'byStarCountDesc',
] as const
export type AppStarDiaryOrder = (typeof appStarDiaryOrders)[number]

export const StarDiaryConfig = record('StarDiaryConfig', {
  order: oneOf(appStarDiaryOrders).default('byStarCount'),
  starFilter: oneOf(['all', 'starCount']).default('all'),
  star: real().default(0),
  /** How the filter compares an entry's stars with `star`: -1 for fewer, 0 for equal, 1 for more. */
  starOp: integer().default(0),
})

export type StarDiaryConfig = ReturnType<typeof StarDiaryConfig.of>

const order = () => oneOf(appDiaryOrders).default('byTimeToPast')

/** What the home page lists, and the order of each list. */
export const HomePageConfig = record('HomePageConfig', {
  homeDiaryType: nested(HomeDiaryType).default(HomeDiaryType.valueOf(HomeMode.calendar)),
  starDiaryConfig: nested(StarDiaryConfig).default(StarDiaryConfig.of({})),
  commentOrder: oneOf(appCommentDiaryOrders).default('byDiaryTimeToPast'),
  thisDayThatYearOrder: order(),
  timeCapsuleOrder: order(),
  allDiaryOrder: order(),
  noTagDiaryOrder: order(),
  tagDiaryOrder: order(),
})

export type HomePageConfig = ReturnType<typeof HomePageConfig.of>
