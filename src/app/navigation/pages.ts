import type { ReactNode } from 'react'
import type { DrawerOpenGesture } from '#app/layers/drawer_open_gesture.ts'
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
import type { RecordInfo } from '#common/records/media/record_info.ts'
import type { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import type {
  ImagePickerStyle,
  ImageStyle,
  RichEditorStyle,
} from '#common/records/preferences/diary_config.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import type { FontPreference } from '#common/records/themes/font_preference.ts'
import type { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import type { ThemeColor } from '#common/records/themes/theme_color.ts'
import type { ThemeFontInfo } from '#common/records/themes/theme_font_info.ts'
import type { UpdateLog } from '#common/releases/update_log.ts'
import type { DiaryTemplateData } from '#common/tables/template_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { LayerResult } from './layer_result.ts'

/** Paths of the chosen photos in order, or the other source from which the user wants to pick them. */
export type AlbumChoice = readonly string[] | 'camera' | 'system'

/**
 * Every page, sheet and panel that can be opened by name, with its arguments and its result. `root/page_components.tsx` has the
 * component for each name.
 */
export interface Pages {
  /** Adds a comment to an entry, or edits `comment`. */
  addOrEditComment(diaryId: string, comment?: Comment): LayerResult
  /** Asks which live photos keep their video, and returns all photos. Null means that none of them keeps it. */
  confirmLivePhotos(photos: readonly DiaryMedia[]): LayerResult<readonly DiaryMedia[]>
  /** This method and the next two take the current settings of a list and return the new ones. */
  changeCommentDiaryOrder(order: AppCommentDiaryOrder): LayerResult<AppCommentDiaryOrder>
  changeOrder(order: AppDiaryOrder): LayerResult<AppDiaryOrder>
  changeStarDiaryConfig(config: StarDiaryConfig): LayerResult<StarDiaryConfig>
  /** Lets the user pick photos from the device's album in the diary's own picker. */
  chooseInAlbum(photos: readonly DeviceAlbumPhoto[], maxCount: number): LayerResult<AlbumChoice>
  /** Asks whether photos are picked in the diary's own picker or in the browser's file dialog. */
  chooseImagePicker(): LayerResult<ImagePickerStyle>
  /** Actions for a link in a text. */
  showLinkOptions(address: string): LayerResult
  /** Asks how photos are arranged on the card of an entry. */
  chooseImageStyle(): LayerResult<ImageStyle>
  /** Opens the editor with a new entry or an existing one. Resolves when the editor has closed. */
  openEditor(request?: EditRequest): LayerResult
  /**
   * Edits a group of media in the text of the current entry. If the returned group has no media, it must be removed. The user
   * has confirmed that.
   */
  editMediaGroup(group: StoredMediaGroup): LayerResult<StoredMediaGroup>
  /** Creates a link card or edits an existing one. Returns its new content. */
  editSuperLink(link?: SuperLinkData): LayerResult<SuperLinkData>
  /** Use `DiaryDetail.initDiary` instead, which also sets the entry to show. */
  goDiaryDetailPage(): LayerResult
  /**
   * Shows photos and videos on the whole screen. They grow from their place on the page below. `about` renders something below
   * the current one, which appears and disappears together with the toolbar.
   */
  goExpandImageGallery(
    medias: readonly DiaryMedia[],
    index: number,
    about?: (index: number) => ReactNode,
  ): LayerResult
  goAbout(): LayerResult
  /** Facts about the device and the diary that the support team may need. */
  goAppBasicInfoPage(): LayerResult
  /** All photos, videos, sounds and files in the diary. */
  goAlbumPage(): LayerResult
  /** Chooses the photo that the calendar shows for a day. */
  goCalendarImageManager(): LayerResult
  /** Chooses the style of all cards. Returns the style that the user has confirmed. */
  goCustomDiaryCardTypePage(current: DiaryCardType): LayerResult<DiaryCardType>
  /** Asks for a card style without changing the style of all cards. */
  goCustomDiaryCardTypeDialog(current: DiaryCardType): LayerResult<DiaryCardType>
  /** Chooses when a card has a button for comments. */
  goCustomCommentTypeDialog(): LayerResult
  /** Chooses how comments look below the cards. */
  goCustomCommentTypePage(): LayerResult
  /** Chooses which buttons float over the home page. */
  goCustomHomeDialog(): LayerResult
  /** Sets a new passcode. */
  goCreateScreenLock(): LayerResult
  /** Removes the passcode or the device key. The user has to unlock the diary for that. */
  goCancelScreenLock(part: 'code' | 'device'): LayerResult
  /** Settings for syncing by Aliyun Drive. */
  goAliDriverSync(): LayerResult
  goAudioPlayerPage(media: DiaryMedia): LayerResult
  goBaiduDriverSync(): LayerResult
  /** Shows how much disk space the diary uses, and deletes what isn't needed. */
  goCache(): LayerResult
  /** Opens the left drawer of the home page. With `gesture`, it follows the finger that drags it in. */
  goDrawer(gesture?: DrawerOpenGesture): LayerResult
  /** Shows the diary's own moods: the maple leaves, or the other set. */
  goCalvorinMoodManagerEmoji(showMaple?: boolean): LayerResult
  /** Chooses the buttons of the editor's toolbar and their order. */
  goCustomEditFunctionOrderPage(): LayerResult
  /** Chooses the order of the text formatting buttons. */
  goCustomRichEditorOrderPage(): LayerResult
  /** Asks whether the text formatting buttons are in one scrolling row or in a grid. */
  goCustomRichEditorStyleDialog(): LayerResult<RichEditorStyle>
  goEmoji(): LayerResult
  /** Creates a tag or renames an existing one. */
  goEditOrCreateTagPage(tag?: Tag): LayerResult
  /** Shows one of the app's own documents. */
  goDocument(title: string, text: string): LayerResult
  goErrorPage(): LayerResult
  goExport(): LayerResult
  goExportHtml(): LayerResult
  goGallery(): LayerResult
  /** Chooses what the widgets of the home screen show, and how they look. */
  goConfigWidget(): LayerResult
  /** Chooses the launcher icon. */
  goIconSettings(): LayerResult
  goImport(): LayerResult
  goICloudSync(): LayerResult
  goLocale(): LayerResult
  /** Signs in to an account or creates one. */
  goLoginOrRegister(): LayerResult
  goResetPwd(): LayerResult
  /** The user's profile and account. */
  goUser(): LayerResult
  /** Deletes the account. */
  goCancelCount(): LayerResult
  /** Sends the diary to another device in the same network, or receives it. */
  goLocalSendSync(): LayerResult
  /** Sync with a folder. */
  goLocalSync(): LayerResult
  /** The introduction for new users. It can be opened again later. */
  goOnboarding(): LayerResult
  /** Opens the place outside the diary where the app can be rated. */
  goReview(): void
  /** Shows old entries at random. */
  goReviewRandomPage(): LayerResult
  /** The log of the latest import or sync. `goJobLogFiles` lists the older ones. */
  goJobLog(kind: LoggedJobKind): LayerResult
  goJobLogFiles(kind: LoggedJobKind): LayerResult
  /** `SearchInfoState` opens this page. */
  goSearch(): LayerResult
  /**
   * Chooses the background of the home page. With `ofTheme`, it only returns a new background for that theme and changes
   * nothing.
   */
  goSelectHomeBackground(ofTheme?: {
    readonly homeBg: HomeBackgroundConfig | null
  }): LayerResult<HomeBackgroundConfig>
  goSettings(): LayerResult
  /** Creates a picture of these entries, in this order, that can be shared. */
  goShare(ids: readonly string[]): LayerResult
  /** Creates a picture to share with one day in several years. It leaves out years without an entry, and blurred entries. */
  goShareFiveYearDiary(days: readonly DayWithEntries[]): LayerResult
  /** Creates a picture to share with the month of this day. At first it looks like the calendar on the home page. */
  goShareCalendar(day: CalendarDay): LayerResult
  /** Creates a picture to share with a whole year. */
  goShareYearCalendar(): LayerResult
  /** Statistics of the diary. */
  goStatistical(): LayerResult
  /** All ways to copy the diary from this device to another place, and back. */
  goSyncPage(): LayerResult
  goTagSettings(): LayerResult
  /** Opens the right drawer of the home page. */
  goTagsDrawer(gesture?: DrawerOpenGesture): LayerResult
  goTemplatePage(): LayerResult
  /** Creates a template or edits an existing one. */
  goTemplateEditPage(template?: DiaryTemplateData): LayerResult
  /** Creates a theme or edits an existing one. */
  goAddCustomThemeSettings(theme?: ThemeColor): LayerResult
  goCustomThemeSettings(): LayerResult
  /** Shows how the home page looks with a theme. */
  goThemePreview(theme: ThemeColor): LayerResult
  /** Publishes a theme on the market. `link` contains the whole theme. */
  goThemePost(link: string): LayerResult
  goThemeMarket(): LayerResult
  goTemplateMarket(): LayerResult
  /** Publishes a template on the market. Returns true if the server has accepted it. */
  goTemplatePost(template?: DiaryTemplateData): LayerResult<boolean>
  goThemeSettings(): LayerResult
  /** Chooses the diary's font. With `forTheme`, it only returns a font for that theme and changes nothing. */
  goSelectFont(forTheme?: { readonly font: ThemeFontInfo | null }): LayerResult<FontPreference>
  /** Chooses a font for a shared picture. */
  goSelectFontInfo(font: FontPreference): LayerResult<FontPreference>
  goTrashPage(): LayerResult
  /** Release notes of all versions. */
  goUpdateLog(): LayerResult
  goUpdateLogShare(log: UpdateLog): LayerResult
  /** Settings for how the diary looks and behaves. Tab 3 is about the editor. */
  goUISettings(tab?: number): LayerResult
  /** Tools that repair data of earlier app versions. */
  goVersionTool(): LayerResult
  goVideoPlayerPage(media: DiaryMedia): LayerResult
  /** `onTurn` is called for every colour while the user turns the ring. The page below stays visible then. */
  pickColor(color: number, onTurn?: (color: number) => void): LayerResult<number>
  goWebDAVSync(): LayerResult
  pickTagColor(color: number): LayerResult<number>
  /** Returns the text of a divider, as an embed stores it. */
  selectDivider(): LayerResult<string>
  /** Returns an empty text for no mood, and null if the mood stays the same. */
  selectMood(): LayerResult<string>
  selectLocation(): LayerResult<ChosenPlace>
  selectOneTag(): LayerResult<Tag>
  /** Takes the ids of the tags that are already chosen. Returns an empty list for no tags, and null if they stay the same. */
  selectTag(chosen: readonly string[]): LayerResult<readonly Tag[]>
  /** Offers only tags that occur in this part of the album. */
  selectAlbumTag(tab: AlbumTabType, chosen: readonly string[]): LayerResult<readonly Tag[]>
  /** Chooses a template in a popover at `button`. */
  selectTemplate(button: HTMLElement): LayerResult<DiaryTemplateData>
  /** Actions for one photo. */
  shareImage(media: DiaryMedia): LayerResult
  /** Chooses how the diary is locked, and when. */
  showAppLockSelector(): LayerResult
  /** Chooses how the calendar looks. */
  showCalendarStyle(): LayerResult
  /** Shows the progress of the current sync, or how the last one ended. */
  showSyncStatus(): LayerResult
  /** Asks for consent to the privacy notice. The user can't close it without an answer. */
  showPrivacyDialog(): LayerResult
  /** Shows a birthday greeting for a moment and closes by itself. */
  showBirthdayDialog(): LayerResult
  /** Actions for the entries that are selected in a list. */
  showDiaryOp(): LayerResult
  /** Actions for a stored file. Copies that leave the diary get this name, by default the name of the file. */
  showFileOpDialog(path: string, name?: string): LayerResult
  /** Returns null if the user discards the recording. */
  startRecord(): LayerResult<RecordInfo>
  takePhoto(): LayerResult<File>
  /** Opens the page of a store that has the newest release. */
  toMarket(): void
}

export interface ChosenPlace {
  readonly text: string
  /** Coordinates and address of the place. Missing if the user has only typed its name. */
  readonly extra?: DiaryLocationExtra
}

export interface NewDiary {
  /** Day of the entry. By default today, and tomorrow for a time capsule. */
  readonly date?: CalendarDay | undefined
  readonly isCapsule?: boolean
  /** Text with which the entry begins. */
  readonly text?: string
  /** Tag with which the entry begins. */
  readonly tagId?: string
}

export interface EditRequest extends NewDiary {
  readonly diary?: Diary
}
