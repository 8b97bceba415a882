import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { layers } from '#app/layers/layers.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { orderSettingOf } from '#common/records/home/filter_and_sort_entries.ts'
import { HomeDiaryType, HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import type { HomePageConfig, StarDiaryConfig } from '#common/records/home/home_page_config.ts'
import type { AppCommentDiaryOrder, AppDiaryOrder } from '#common/records/home/list_orders.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** Delay in ms, about two frames, so that the drawer closes after the page behind it has changed. */
const closingDelay = 32

/**
 * What the home page lists. The list, its title and the calendar follow automatically, so callers don't have to reload
 * anything.
 */
class HomePageState extends SettingRecordNotifier<'home_page_config'> {
  constructor() {
    super('home_page_config')
  }

  override build(): HomePageConfig {
    // Switches to the calendar if the tag whose list is shown was deleted, here or on another device. Otherwise the page would
    // look like an empty diary.
    this.ref.listen(tagListProvider, (tags) => {
      const { id } = this.state.homeDiaryType
      if (id !== '' && !tags.some((tag) => tag.id === id)) this.setAsCalendar()
    })
    return super.build()
  }

  /**
   * On a full disk the home page's mode can't be stored, but it must still change, because the user has to look around to free
   * disk space.
   */
  protected override async replace(config: HomePageConfig): Promise<boolean> {
    this.state = config
    return (await KVHelper.put('home_page_config', this.toStored(config))) === undefined
  }

  /**
   * Changes what the home page lists. Also closes the page or drawer in which the user has chosen it, unless `closePage` is
   * false.
   */
  update(mode: HomeDiaryType, closePage = true): void {
    this.change('homeDiaryType', mode)
    if (!closePage) return
    const chosenFrom = layers.layers.value.at(-1)
    setTimeout(() => {
      if (layers.layers.value.at(-1) === chosenFrom) void layers.maybePop()
    }, closingDelay)
  }

  setAsCalendar = (): void => this.update(HomeDiaryType.valueOf(HomeEntryList.calendar), false)
  setAsCalendarFive = (): void => this.update(HomeDiaryType.valueOf(HomeEntryList.calendarFive), false)
  setAsThisDayThatYear = (): void => this.update(HomeDiaryType.valueOf(HomeEntryList.thisDayThatYear), false)

  setAsTag(tagId: string, closePage = true): void {
    this.update(HomeDiaryType.valueOfTag(tagId), closePage)
  }

  /** Sets the day by which a tag's list is filtered. The calendar selects it too. */
  setTagDate(day: CalendarDay): void {
    const mode = this.state.homeDiaryType
    if (HomeDiaryType.isTag(mode)) this.update({ ...mode, calendarDate: day }, false)
  }

  /** Switches a tag's list between all its days and a single day, at first the latest one. */
  async toggleTagFilter(): Promise<void> {
    const mode = this.state.homeDiaryType
    if (!HomeDiaryType.isTag(mode)) return
    const filterCalendar = !mode.filterCalendar
    const latest = filterCalendar ? await core.diaryPieceDao.getLatestDayOfTag(mode.id) : null
    // Changes nothing if the user has chosen another list meanwhile.
    if (this.state.homeDiaryType !== mode) return
    const calendarDate = filterCalendar ? (latest ?? TimeHelper.getUtcDate()) : null
    this.update({ ...mode, filterCalendar, calendarDate }, false)
  }

  /** Changes the order of the list. `order` is null if the user has closed the sheet without a choice. */
  changeOrder(mode: HomeDiaryType, order: AppDiaryOrder | null): void {
    const field = orderSettingOf(mode)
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
