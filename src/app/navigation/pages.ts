import type { ReactNode } from 'react'
import type { DragInGesture } from '#app/layers/drag_in_gesture.ts'
import type { StoredGroup } from '#common/editing/arrange_group.ts'
import type { RunLogKind } from '#common/logging/run_log_kind.ts'
import type { AppCommentDiaryOrder } from '#common/records/comments/app_comment_diary_order.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import type { AppDiaryOrder } from '#common/records/entries/app_diary_order.ts'
import type { DayWithEntries } from '#common/records/entries/day_through_years.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import type { StarDiaryConfig } from '#common/records/home/home_page_config.ts'
import type { SuperLinkData } from '#common/records/links/super_link_data.ts'
import type { AlbumTabType } from '#common/records/media/album_entry.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { AlbumPhoto } from '#common/records/media/latest_photo_info.ts'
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
import type { DiaryTemplateData } from '#common/tables/diary_template.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Answer } from './answer.ts'

/** Paths of the chosen photos in order, or the other source from which the user wants to pick them. */
export type AlbumChoice = readonly string[] | 'camera' | 'system'

/**
 * Every page, sheet and panel that can be opened by name, with its arguments and its result. `root/pages.tsx` has the component
 * for each name.
 */
export interface Pages {
  /** Adds a comment to an entry, or edits `comment`. */
  addOrEditComment(diaryId: string, comment?: Comment): Answer
  /** Asks which live photos keep their video, and returns all photos. Null means that none of them keeps it. */
  confirmLivePhotos(photos: readonly DiaryMedia[]): Answer<readonly DiaryMedia[]>
  /** These three take the current order and return the new one. */
  changeCommentDiaryOrder(order: AppCommentDiaryOrder): Answer<AppCommentDiaryOrder>
  changeOrder(order: AppDiaryOrder): Answer<AppDiaryOrder>
  changeStarDiaryConfig(config: StarDiaryConfig): Answer<StarDiaryConfig>
  /** Lets the user pick photos from the device's album in the diary's own picker. */
  chooseInAlbum(photos: readonly AlbumPhoto[], maxCount: number): Answer<AlbumChoice>
  /** Asks whether photos are picked in the diary's own picker or in the browser's file dialog. */
  chooseImagePicker(): Answer<ImagePickerStyle>
  /** Actions for a link in a text. */
  showLinkOptions(address: string): Answer
  /** Asks how photos are arranged on the card of an entry. */
  chooseImageStyle(): Answer<ImageStyle>
  /** Opens the editor with a new entry or an existing one. Resolves when the editor has closed. */
  editDiary(request?: EditRequest): Answer
  /**
   * Edits a group of media in the text of the current entry. If the returned group has no media, it must be removed. The user
   * has confirmed that.
   */
  editMediaGroup(group: StoredGroup): Answer<StoredGroup>
  /** Creates a link card or edits an existing one. Returns its new content. */
  editSuperLink(link?: SuperLinkData): Answer<SuperLinkData>
  /** Use `DiaryDetail.initDiary` instead, which also sets the entry to show. */
  goDiaryDetailPage(): Answer
  /**
   * Shows photos and videos on the whole screen. They grow from their place on the page below. `about` renders something below
   * the current one, which appears and disappears together with the toolbar.
   */
  goExpandImageGallery(
    medias: readonly DiaryMedia[],
    index: number,
    about?: (index: number) => ReactNode,
  ): Answer
  goAbout(): Answer
  /** Facts about the device and the diary that the support team may need. */
  goAppBasicInfoPage(): Answer
  /** All photos, videos, sounds and files in the diary. */
  goAlbumPage(): Answer
  /** Chooses the photo that the calendar shows for a day. */
  goCalendarImageManager(): Answer
  /** Chooses the style of all cards. Returns the style that the user has confirmed. */
  goCustomDiaryCardTypePage(current: DiaryCardType): Answer<DiaryCardType>
  /** Asks for a card style without changing the style of all cards. */
  goCustomDiaryCardTypeDialog(current: DiaryCardType): Answer<DiaryCardType>
  /** Chooses when a card has a button for comments. */
  goCustomCommentTypeDialog(): Answer
  /** Chooses how comments look below the cards. */
  goCustomCommentTypePage(): Answer
  /** Chooses which buttons float over the home page. */
  goCustomHomeDialog(): Answer
  /** Sets a new passcode. */
  goCreateScreenLock(): Answer
  /** Removes the passcode or the device key. The user has to unlock the diary for that. */
  goCancelScreenLock(part: 'code' | 'device'): Answer
  /** Settings for syncing by Aliyun Drive. */
  goAliDriverSync(): Answer
  goAudioPlayerPage(media: DiaryMedia): Answer
  goBaiduDriverSync(): Answer
  /** Shows how much disk space the diary uses, and deletes what isn't needed. */
  goCache(): Answer
  /** Opens the left drawer of the home page. With `gesture`, it follows the finger that drags it in. */
  goDrawer(gesture?: DragInGesture): Answer
  /** Shows the diary's own moods: the maple leaves, or the other set. */
  goCalvorinMoodManagerEmoji(showMaple?: boolean): Answer
  /** Chooses the buttons of the editor's toolbar and their order. */
  goCustomEditFunctionOrderPage(): Answer
  /** Chooses the order of the text formatting buttons. */
  goCustomRichEditorOrderPage(): Answer
  /** Asks whether the text formatting buttons are in one scrolling row or in a grid. */
  goCustomRichEditorStyleDialog(): Answer<RichEditorStyle>
  goEmoji(): Answer
  /** Creates a tag or renames an existing one. */
  goEditOrCreateTagPage(tag?: Tag): Answer
  /** Shows one of the app's own documents. */
  goDocument(title: string, text: string): Answer
  goErrorPage(): Answer
  goExport(): Answer
  goExportHtml(): Answer
  goGallery(): Answer
  /** Chooses what the widgets of the home screen show, and how they look. */
  goConfigWidget(): Answer
  /** Chooses the launcher icon. */
  goIconSettings(): Answer
  goImport(): Answer
  goICloudSync(): Answer
  goLocale(): Answer
  /** Signs in to an account or creates one. */
  goLoginOrRegister(): Answer
  goResetPwd(): Answer
  /** The user's profile and account. */
  goUser(): Answer
  /** Deletes the account. */
  goCancelCount(): Answer
  /** Sends the diary to another device in the same network, or receives it. */
  goLocalSendSync(): Answer
  /** Sync with a folder. */
  goLocalSync(): Answer
  /** The introduction for new users. It can be opened again later. */
  goOnboarding(): Answer
  /** Opens the place outside the diary where the app can be rated. */
  goReview(): void
  /** Shows old entries at random. */
  goReviewRandomPage(): Answer
  /** The log of the latest import or sync. `goRunLogFiles` lists the older ones. */
  goRunLog(kind: RunLogKind): Answer
  goRunLogFiles(kind: RunLogKind): Answer
  /** `SearchInfoState` opens this page. */
  goSearch(): Answer
  /**
   * Chooses the background of the home page. With `ofTheme`, it only returns a new background for that theme and changes
   * nothing.
   */
  goSelectHomeBackground(ofTheme?: {
    readonly homeBg: HomeBackgroundConfig | null
  }): Answer<HomeBackgroundConfig>
  goSettings(): Answer
  /** Creates a picture of these entries, in this order, that can be shared. */
  goShare(ids: readonly string[]): Answer
  /** Creates a picture to share with one day in several years. It leaves out years without an entry, and blurred entries. */
  goShareFiveYearDiary(days: readonly DayWithEntries[]): Answer
  /** Creates a picture to share with the month of this day. At first it looks like the calendar on the home page. */
  goShareCalendar(day: DayMs): Answer
  /** Creates a picture to share with a whole year. */
  goShareYearCalendar(): Answer
  /** Statistics of the diary. */
  goStatistical(): Answer
  /** All ways to copy the diary from this device to another place, and back. */
  goSyncPage(): Answer
  goTagSettings(): Answer
  /** Opens the right drawer of the home page. */
  goTagsDrawer(gesture?: DragInGesture): Answer
  goTemplatePage(): Answer
  /** Creates a template or edits an existing one. */
  goTemplateEditPage(template?: DiaryTemplateData): Answer
  /** Creates a theme or edits an existing one. */
  goAddCustomThemeSettings(theme?: ThemeColor): Answer
  goCustomThemeSettings(): Answer
  /** Shows how the home page looks with a theme. */
  goThemePreview(theme: ThemeColor): Answer
  /** Publishes a theme on the market. `link` contains the whole theme. */
  goThemePost(link: string): Answer
  goThemeMarket(): Answer
  goTemplateMarket(): Answer
  /** Publishes a template on the market. Returns true if the server has accepted it. */
  goTemplatePost(template?: DiaryTemplateData): Answer<boolean>
  goThemeSettings(): Answer
  /** Chooses the diary's font. With `forTheme`, it only returns a font for that theme and changes nothing. */
  goSelectFont(forTheme?: { readonly font: ThemeFontInfo | null }): Answer<FontPreference>
  /** Chooses a font for a shared picture. */
  goSelectFontInfo(font: FontPreference): Answer<FontPreference>
  goTrashPage(): Answer
  /** Release notes of all versions. */
  goUpdateLog(): Answer
  goUpdateLogShare(log: UpdateLog): Answer
  /** Settings for how the diary looks and behaves. Tab 3 is about the editor. */
  goUISettings(tab?: number): Answer
  /** Tools that repair data of earlier app versions. */
  goVersionTool(): Answer
  goVideoPlayerPage(media: DiaryMedia): Answer
  /** `onTurn` is called for every colour while the user turns the ring. The page below stays visible then. */
  pickColor(color: number, onTurn?: (color: number) => void): Answer<number>
  goWebDAVSync(): Answer
  pickTagColor(color: number): Answer<number>
  /** Returns the text of a divider, as an embed stores it. */
  selectDivider(): Answer<string>
  /** Returns an empty text for no mood, and null if the mood stays the same. */
  selectMood(): Answer<string>
  selectLocation(): Answer<ChosenPlace>
  selectOneTag(): Answer<Tag>
  /** Takes the ids of the tags that are already chosen. Returns an empty list for no tags, and null if they stay the same. */
  selectTag(chosen: readonly string[]): Answer<readonly Tag[]>
  /** Offers only tags that occur in this part of the album. */
  selectAlbumTag(tab: AlbumTabType, chosen: readonly string[]): Answer<readonly Tag[]>
  /** Appears as a popover at `button`. */
  selectTemplate(button: HTMLElement): Answer<DiaryTemplateData>
  /** Actions for one photo. */
  shareImage(media: DiaryMedia): Answer
  /** Chooses how the diary is locked, and when. */
  showAppLockSelector(): Answer
  /** Chooses how the calendar looks. */
  showCalendarStyle(): Answer
  /** Shows the progress of the current sync, or how the last one ended. */
  showSyncStatus(): Answer
  /** Asks for consent to the privacy notice. The user can't close it without an answer. */
  showPrivacyDialog(): Answer
  /** Shows a birthday greeting for a moment and closes by itself. */
  showBirthdayDialog(): Answer
  /** Actions for the entries that are selected in a list. */
  showDiaryOp(): Answer
  /** Actions for a stored file. Copies that leave the diary get this name, by default the name of the file. */
  showFileOpDialog(path: string, name?: string): Answer
  /** Returns null if the user discards the recording. */
  startRecord(): Answer<RecordInfo>
  takePhoto(): Answer<File>
  /** Opens the page of a store that has the newest release. */
  toMarket(): void
}

export interface ChosenPlace {
  readonly text: string
  /** Missing if the user has typed the place. */
  readonly extra?: DiaryLocationExtra
}

export interface NewDiary {
  /** By default today, and tomorrow for a time capsule. */
  readonly date?: DayMs | undefined
  readonly isCapsule?: boolean
  /** Text with which the entry begins. */
  readonly text?: string
  /** Tag with which the entry begins. */
  readonly tagId?: string
}

export interface EditRequest extends NewDiary {
  readonly diary?: Diary
}
