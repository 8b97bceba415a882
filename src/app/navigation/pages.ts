import type { ReactNode } from 'react'
import type { DrawerDrag } from '#app/layers/drawer_drag.ts'
import type { StoredMediaGroup } from '#common/editing/apply_media_group_edit.ts'
import type { LoggedJobKind } from '#common/logging/logged_job_kind.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import type { DayWithEntries } from '#common/records/entry_lists/group_entries_by_day.ts'
import type { StarDiaryConfig } from '#common/records/home/home_page_config.ts'
import type { AppCommentDiaryOrder, AppDiaryOrder } from '#common/records/home/list_orders.ts'
import type { SuperLinkData } from '#common/records/links/super_link_data.ts'
import type { AlbumTabType } from '#common/records/media/album_entry.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { DeviceAlbumPhoto } from '#common/records/media/latest_photo_info.ts'
import type { RecordInfo } from '#common/records/media/recording_state.ts'
import type { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import type {
  ImagePickerStyle,
  ImageStyle,
  RichEditorStyle,
} from '#common/records/preferences/general_preferences.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import type { FontPreference } from '#common/records/themes/font_preference.ts'
import type { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import type { ThemeFontInfo } from '#common/records/themes/theme_font_settings.ts'
import type { UpdateLog } from '#common/releases/update_log.ts'
import type { DiaryTemplateData } from '#common/tables/template_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { LayerResult } from './layer_result.ts'

/**
 * What the user has chosen in the album picker: the paths of photos in their order, or another source from which to pick
 * photos.
 */
export type AlbumChoice = readonly string[] | 'camera' | 'system'

/**
 * Every page, sheet and panel that can be opened by name, with its arguments and its result. `root/page_components.tsx` has the
 * component for each name.
 */
export interface Pages {
  /** Opens the sheet where the user writes a comment on an entry, or edits an existing `comment`. */
  addOrEditComment(diaryId: string, comment?: Comment): LayerResult
  /** Asks the user which live photos keep their video, and returns all photos. Null means that none of them keeps it. */
  confirmLivePhotos(photos: readonly DiaryMedia[]): LayerResult<readonly DiaryMedia[]>
  /**
   * `changeCommentDiaryOrder`, `changeOrder` and `changeStarDiaryConfig` let the user change the order or filter of a list of
   * entries. They take its current settings and return the new ones.
   */
  changeCommentDiaryOrder(order: AppCommentDiaryOrder): LayerResult<AppCommentDiaryOrder>
  changeOrder(order: AppDiaryOrder): LayerResult<AppDiaryOrder>
  changeStarDiaryConfig(config: StarDiaryConfig): LayerResult<StarDiaryConfig>
  /** Lets the user pick photos from the device's album in the diary's own picker. */
  chooseInAlbum(photos: readonly DeviceAlbumPhoto[], maxCount: number): LayerResult<AlbumChoice>
  /** Asks the user whether to pick photos in the app's own picker or in the browser's file dialog. */
  chooseImagePicker(): LayerResult<ImagePickerStyle>
  /** Shows what the user can do with a link in a text, for example open it. */
  showLinkOptions(address: string): LayerResult
  /** Asks the user how photos are arranged on the cards that show entries in a list. */
  chooseImageStyle(): LayerResult<ImageStyle>
  /** Opens the editor with a new entry or an existing one. Resolves when the editor has closed. */
  openEditor(request?: EditRequest): LayerResult
  /**
   * Opens the page where the user edits a group of photos or videos in the text of the current entry. If the returned group is
   * empty, the caller must remove it from the text. The user has confirmed that.
   */
  editMediaGroup(group: StoredMediaGroup): LayerResult<StoredMediaGroup>
  /** Opens the page where the user creates or edits a link card, a link with a title. Returns its new content. */
  editSuperLink(link?: SuperLinkData): LayerResult<SuperLinkData>
  /**
   * Opens the page that shows one entry. Don't call this directly, but `DiaryDetail.initDiary`, which also sets the entry to
   * show.
   */
  goDiaryDetailPage(): LayerResult
  /**
   * Shows photos and videos on the whole screen. They grow from their place on the page below. `about` renders something below
   * the current photo, which appears and disappears together with the toolbar.
   */
  goExpandImageGallery(
    medias: readonly DiaryMedia[],
    index: number,
    about?: (index: number) => ReactNode,
  ): LayerResult
  goAbout(): LayerResult
  /** Opens the page with information about the device and the app that the support team may need. */
  goAppBasicInfoPage(): LayerResult
  /** Opens the album: all photos, videos, sounds and files in the diary. */
  goAlbumPage(): LayerResult
  /** Opens the page where the user chooses which photo the calendar shows for each day. */
  goCalendarImageManager(): LayerResult
  /** Opens the page where the user chooses the style of the cards that show entries. Returns the confirmed style. */
  goCustomDiaryCardTypePage(current: DiaryCardType): LayerResult<DiaryCardType>
  /** Asks the user for a card style and returns it, without changing the style of the cards in the app. */
  goCustomDiaryCardTypeDialog(current: DiaryCardType): LayerResult<DiaryCardType>
  /** Opens the setting for when the card of an entry has a button for comments. */
  goCustomCommentTypeDialog(): LayerResult
  /** Opens the settings for how comments look below the cards of entries. */
  goCustomCommentTypePage(): LayerResult
  /** Opens the sheet where the user chooses which buttons float over the home page. */
  goCustomHomeDialog(): LayerResult
  /** Opens the page where the user sets a new passcode. */
  goCreateScreenLock(): LayerResult
  /**
   * Opens the page where the user removes the passcode or the device key that unlocks the diary. For that the user has to
   * unlock once more.
   */
  goCancelScreenLock(part: 'code' | 'device'): LayerResult
  /** Opens the settings for syncing by Aliyun Drive. */
  goAliDriverSync(): LayerResult
  goAudioPlayerPage(media: DiaryMedia): LayerResult
  goBaiduDriverSync(): LayerResult
  /** Opens the page that shows how much disk space the diary uses, and lets the user delete what isn't needed. */
  goCache(): LayerResult
  /** Opens the left drawer of the home page. With `gesture`, the drawer follows the finger that drags it in. */
  goDrawer(gesture?: DrawerDrag): LayerResult
  /** Shows one of the app's two built-in sets of moods: the maple leaves if `showMaple` is true, otherwise the other set. */
  goCalvorinMoodManagerEmoji(showMaple?: boolean): LayerResult
  /** Opens the page where the user chooses the buttons of the editor's toolbar and their order. */
  goCustomEditFunctionOrderPage(): LayerResult
  /** Opens the page where the user chooses the order of the text formatting buttons. */
  goCustomRichEditorOrderPage(): LayerResult
  /** Asks the user whether the text formatting buttons are in one scrolling row or in a grid. */
  goCustomRichEditorStyleDialog(): LayerResult<RichEditorStyle>
  goEmoji(): LayerResult
  /** Opens the sheet where the user creates a tag or renames an existing one. */
  goEditOrCreateTagPage(tag?: Tag): LayerResult
  /** Opens a page with one of the app's own documents, such as the privacy policy. */
  goDocument(title: string, text: string): LayerResult
  goErrorPage(): LayerResult
  goExport(): LayerResult
  goExportHtml(): LayerResult
  goGallery(): LayerResult
  /** Opens the settings for what the widgets on the phone's home screen show, and how they look. */
  goConfigWidget(): LayerResult
  /** Opens the page where the user chooses the app's icon. */
  goIconSettings(): LayerResult
  goImport(): LayerResult
  goICloudSync(): LayerResult
  goLocale(): LayerResult
  /** Opens the page where the user signs in to an account or creates one. */
  goLoginOrRegister(): LayerResult
  goResetPwd(): LayerResult
  /** Opens the page with the user's profile and account. */
  goUser(): LayerResult
  /** Opens the page where the user can delete the account. */
  goCancelCount(): LayerResult
  /** Opens the page where the user sends the diary to another device in the same network, or receives it from there. */
  goLocalSendSync(): LayerResult
  /** Opens the settings for the backup into a folder of this device. */
  goLocalSync(): LayerResult
  /** Opens the introduction for new users. They can also open it again later. */
  goOnboarding(): LayerResult
  /** Opens the page outside the app where users can rate it, for example in an app store. */
  goReview(): void
  /** Opens the page that shows old entries at random. */
  goReviewRandomPage(): LayerResult
  /** Opens the log of the latest import or sync. `goJobLogFiles` lists the older logs. */
  goJobLog(kind: LoggedJobKind): LayerResult
  goJobLogFiles(kind: LoggedJobKind): LayerResult
  /** Opens the search page. Only `SearchInfoState` calls this. */
  goSearch(): LayerResult
  /**
   * Opens the page where the user chooses the background of the home page. With `ofTheme`, it only returns a new background for
   * that theme and doesn't change the home page.
   */
  goSelectHomeBackground(ofTheme?: {
    readonly homeBg: HomeBackgroundConfig | null
  }): LayerResult<HomeBackgroundConfig>
  goSettings(): LayerResult
  /** Opens the page that turns these entries, in this order, into a picture to share. */
  goShare(ids: readonly string[]): LayerResult
  /**
   * Opens the page that turns the entries of one calendar day in several years into a picture to share. It leaves out years
   * without an entry, and blurred entries.
   */
  goShareFiveYearDiary(days: readonly DayWithEntries[]): LayerResult
  /**
   * Opens the page that turns the calendar of a month into a picture to share. `day` is a day of that month. At first the
   * picture looks like the calendar on the home page.
   */
  goShareCalendar(day: CalendarDay): LayerResult
  /** Opens the page that turns the calendar of a whole year into a picture to share. */
  goShareYearCalendar(): LayerResult
  goStatistical(): LayerResult
  /** Opens the page with all ways to copy the diary from this device to another place, and back. */
  goSyncPage(): LayerResult
  goTagSettings(): LayerResult
  /** Opens the right drawer of the home page, which lists the tags. */
  goTagsDrawer(gesture?: DrawerDrag): LayerResult
  goTemplatePage(): LayerResult
  goTemplateEditPage(template?: DiaryTemplateData): LayerResult
  /** Opens the page where the user creates a colour theme or edits an existing one. */
  goAddCustomThemeSettings(theme?: ThemeColor): LayerResult
  goCustomThemeSettings(): LayerResult
  goThemePreview(theme: ThemeColor): LayerResult
  /** Opens the page where the user publishes a theme on the market. `link` contains the whole theme. */
  goThemePost(link: string): LayerResult
  goThemeMarket(): LayerResult
  goTemplateMarket(): LayerResult
  /** Opens the page where the user publishes a template on the market. Returns true if the server has accepted it. */
  goTemplatePost(template?: DiaryTemplateData): LayerResult<boolean>
  goThemeSettings(): LayerResult
  /**
   * Opens the page where the user chooses the app's font. With `forTheme`, it only returns a font for that theme and doesn't
   * change the app's font.
   */
  goSelectFont(forTheme?: { readonly font: ThemeFontInfo | null }): LayerResult<FontPreference>
  /** Asks the user for the font of a picture to share. */
  goSelectFontInfo(font: FontPreference): LayerResult<FontPreference>
  goTrashPage(): LayerResult
  /** Opens the release notes of all app versions. */
  goUpdateLog(): LayerResult
  goUpdateLogShare(log: UpdateLog): LayerResult
  /** Opens the settings for how the app looks and behaves, at the tab with this index. Tab 3 is about the editor. */
  goUISettings(tab?: number): LayerResult
  /** Opens the page with tools that repair data written by earlier app versions. */
  goVersionTool(): LayerResult
  goVideoPlayerPage(media: DiaryMedia): LayerResult
  /**
   * Lets the user pick a colour on a ring. If `onTurn` is given, it is called for every colour while the user turns the ring,
   * and the page below isn't dimmed.
   */
  pickColor(color: number, onTurn?: (color: number) => void): LayerResult<number>
  goWebDAVSync(): LayerResult
  pickTagColor(color: number): LayerResult<number>
  /** Asks the user for a divider between parts of an entry. Returns its text as it is stored in the entry. */
  selectDivider(): LayerResult<string>
  /** Asks the user for the mood of an entry. Returns an empty text for no mood, and null if the mood stays the same. */
  selectMood(): LayerResult<string>
  selectLocation(): LayerResult<ChosenPlace>
  selectOneTag(): LayerResult<Tag>
  /**
   * Asks the user for the tags of an entry. `chosen` has the ids of its current tags. Returns an empty list for no tags, and
   * null if they stay the same.
   */
  selectTag(chosen: readonly string[]): LayerResult<readonly Tag[]>
  /**
   * Asks the user for tags by which the album is filtered. Offers only tags of entries that have media in this tab of the
   * album.
   */
  selectAlbumTag(tab: AlbumTabType, chosen: readonly string[]): LayerResult<readonly Tag[]>
  /** Lets the user choose a template for an entry in a popover at `button`. */
  selectTemplate(button: HTMLElement): LayerResult<DiaryTemplateData>
  /** Shows what the user can do with one photo, for example share it. */
  shareImage(media: DiaryMedia): LayerResult
  /** Opens the settings for how and when the diary is locked. */
  showAppLockSelector(): LayerResult
  /** Opens the settings for how the calendar looks. */
  showCalendarStyle(): LayerResult
  /** Shows the progress of the running sync, or how the last one ended. */
  showSyncStatus(): LayerResult
  /** Asks for consent to the privacy notice. The user can't close it without an answer. */
  showPrivacyDialog(): LayerResult
  /** Shows a birthday greeting for a moment and closes by itself. */
  showBirthdayDialog(): LayerResult
  /** Shows a bar with actions for the entries that the user has selected in a list. */
  showDiaryOp(): LayerResult
  /**
   * Shows what the user can do with a stored file, for example share it. `name` is the file's name outside the app, by default
   * its own name.
   */
  showFileOpDialog(path: string, name?: string): LayerResult
  /** Records sound and returns the recording, or null if the user discards it. */
  startRecord(): LayerResult<RecordInfo>
  takePhoto(): LayerResult<File>
  /** Opens the app's page in an app store, which has the newest release. */
  toMarket(): void
}

export interface ChosenPlace {
  readonly text: string
  /** Coordinates and address of the place. Undefined if the user has only typed the place's name. */
  readonly extra?: DiaryLocationExtra
}

export interface NewDiary {
  /** Day of the new entry. Undefined: today, or tomorrow for a time capsule. */
  readonly date?: CalendarDay | undefined
  readonly isCapsule?: boolean
  /** Text with which the new entry begins. */
  readonly text?: string
  /** Id of the tag that the new entry has from the start. */
  readonly tagId?: string
}

export interface EditRequest extends NewDiary {
  readonly diary?: Diary
}
