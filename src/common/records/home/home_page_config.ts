import { integer, nested, oneOf, real } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { HomeDiaryType, HomeEntryList } from './home_entry_lists.ts'
import { appCommentDiaryOrders, appDiaryOrders, appStarDiaryOrders } from './list_orders.ts'

export const StarDiaryConfig = record('StarDiaryConfig', {
  order: oneOf(appStarDiaryOrders).default('byStarCount'),
  starFilter: oneOf(['all', 'starCount']).default('all'),
  star: real().default(0),
  /** How the number of an entry's stars must compare with `star`: -1 for fewer, 0 for the same number, 1 for more. */
  starOp: integer().default(0),
})

export type StarDiaryConfig = ReturnType<typeof StarDiaryConfig.of>

const order = () => oneOf(appDiaryOrders).default('byTimeToPast')

/** Settings of the home page: which entries it lists, and the order of each list. */
export const HomePageConfig = record('HomePageConfig', {
  homeDiaryType: nested(HomeDiaryType).default(HomeDiaryType.valueOf(HomeEntryList.calendar)),
  starDiaryConfig: nested(StarDiaryConfig).default(StarDiaryConfig.of({})),
  commentOrder: oneOf(appCommentDiaryOrders).default('byDiaryTimeToPast'),
  thisDayThatYearOrder: order(),
  timeCapsuleOrder: order(),
  allDiaryOrder: order(),
  noTagDiaryOrder: order(),
  tagDiaryOrder: order(),
})

export type HomePageConfig = ReturnType<typeof HomePageConfig.of>
