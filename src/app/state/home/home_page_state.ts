import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { layers } from '#app/layers/layers.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { RecordNotifier } from '#app/state/record_notifier.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import type { AppCommentDiaryOrder } from '#common/records/comments/app_comment_diary_order.ts'
import type { AppDiaryOrder } from '#common/records/entries/app_diary_order.ts'
import { HomeDiaryType, HomeMode } from '#common/records/home/home_diary_type.ts'
import { orderFieldOf } from '#common/records/home/home_order.ts'
import type { HomePageConfig, StarDiaryConfig } from '#common/records/home/home_page_config.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** A frame or two, so that the drawer leaves when the page behind it has changed. */
const pauseBeforeClosing = 32

/**
 * What the home page lists. The list, its title and the calendar follow it by themselves: whoever chooses a mode has
 * nothing to reload.
 */
class HomePageState extends RecordNotifier<'home_page_config'> {
  constructor() {
    super('home_page_config')
  }

  override build(): HomePageConfig {
    // Without its tag, which may also have been deleted on another device, the page would look like an empty diary.
    this.ref.listen(tagListProvider, (tags) => {
      const { id } = this.state.homeDiaryType
      if (id !== '' && !tags.some((tag) => tag.id === id)) this.setAsCalendar()
    })
    return super.build()
  }

  /** On a full disk it can't be remembered, and shows all the same: to make room, people have to look around. */
  protected override async replace(config: HomePageConfig): Promise<boolean> {
    this.state = config
    return (await KVHelper.put('home_page_config', this.toStored(config))) === undefined
  }

  /** Closes what the person has chosen it from, such as a drawer, unless told otherwise. */
  update(mode: HomeDiaryType, closePage = true): void {
    this.change('homeDiaryType', mode)
    if (!closePage) return
    const chosenFrom = layers.layers.value.at(-1)
    setTimeout(() => {
      if (layers.layers.value.at(-1) === chosenFrom) void layers.maybePop()
    }, pauseBeforeClosing)
  }

  setAsCalendar = (): void => this.update(HomeDiaryType.valueOf(HomeMode.calendar), false)
  setAsCalendarFive = (): void => this.update(HomeDiaryType.valueOf(HomeMode.calendarFive), false)
  setAsThisDayThatYear = (): void => this.update(HomeDiaryType.valueOf(HomeMode.thisDayThatYear), false)

  setAsTag(tagId: string, closePage = true): void {
    this.update(HomeDiaryType.valueOfTag(tagId), closePage)
  }

  /** The day by which a tag's list is filtered; the calendar moves there too. */
  setTagDate(day: DayMs): void {
    const mode = this.state.homeDiaryType
    if (HomeDiaryType.isTag(mode)) this.update({ ...mode, calendarDate: day }, false)
  }

  /** Shows one day of a tag, at first its latest, or all of them again. */
  async toggleTagFilter(): Promise<void> {
    const mode = this.state.homeDiaryType
    if (!HomeDiaryType.isTag(mode)) return
    const filterCalendar = !mode.filterCalendar
    const latest = filterCalendar ? await core.diaryPieceDao.getLatestDayOfTag(mode.id) : null
    // The person may have chosen something else meanwhile.
    if (this.state.homeDiaryType !== mode) return
    const calendarDate = filterCalendar ? (latest ?? TimeHelper.getUtcDate()) : null
    this.update({ ...mode, filterCalendar, calendarDate }, false)
  }

  /** These three take what a sheet answers: nothing when it was closed without a choice. */
  changeOrder(mode: HomeDiaryType, order: AppDiaryOrder | null): void {
    const field = orderFieldOf(mode)
    if (order && field) this.change(field, order)
  }

  changeStarConfig(config: StarDiaryConfig | null): void {
    if (config) this.change('starDiaryConfig', config)
  }

  changeCommentOrder(order: AppCommentDiaryOrder | null): void {
    if (order) this.change('commentOrder', order)
  }
}

export const homePageStateProvider = notifierProvider('homePageStateProvider', () => new HomePageState())
