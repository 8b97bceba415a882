import type { ReactNode } from 'react'
import type { DrawInGesture } from '#app/layers/draw_in_gesture.ts'
import type { StoredGroup } from '#common/editing/arrange_group.ts'
import type { RunLogKind } from '#common/logging/run_log_kind.ts'
import type { AppCommentDiaryOrder } from '#common/records/comments/app_comment_diary_order.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import type { AppDiaryOrder } from '#common/records/entries/app_diary_order.ts'
import type { DayOfYears } from '#common/records/entries/day_through_years.ts'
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

/** The paths of photos in the order in which they were chosen, or where else the person looks for some. */
export type AlbumChoice = readonly string[] | 'camera' | 'system'

/**
 * Every page, sheet and panel that opens by its name: what it is asked with, and what it answers. `root/pages.tsx` says
 * for each name what is drawn.
 */
export interface Pages {
  /** Writes a comment on an entry, or changes one that there is. */
  addOrEditComment(diaryId: string, comment?: Comment): Answer
  /** Asks which photos with a film shall move, and answers all of them. Null leaves every one an ordinary photo. */
  confirmLivePhotos(photos: readonly DiaryMedia[]): Answer<readonly DiaryMedia[]>
  /** These three get the order in force, and answer the new one. */
  changeCommentDiaryOrder(order: AppCommentDiaryOrder): Answer<AppCommentDiaryOrder>
  changeOrder(order: AppDiaryOrder): Answer<AppDiaryOrder>
  changeStarDiaryConfig(config: StarDiaryConfig): Answer<StarDiaryConfig>
  /** Photos of the device, at most so many, by the diary's own page. */
  chooseInAlbum(photos: readonly AlbumPhoto[], maxCount: number): Answer<AlbumChoice>
  /** Whether photos are chosen there, or by the browser's own means. */
  chooseImagePicker(): Answer<ImagePickerStyle>
  /** What can be done with a link that somebody reads. */
  showLinkOptions(address: string): Answer
  /** How the pictures of an entry stand on its card. */
  chooseImageStyle(): Answer<ImageStyle>
  /** A new entry, or one that there is. Answers when its page has closed. */
  editDiary(request?: EditRequest): Answer
  /**
   * Arranges a group within the text of the entry that is written. One without media in the answer is to go, and the
   * person has agreed to that.
   */
  editMediaGroup(group: StoredGroup): Answer<StoredGroup>
  /** A new card for a link, or one that there is. Answers with what it is to hold. */
  editSuperLink(link?: SuperLinkData): Answer<SuperLinkData>
  /** `DiaryDetail.initDiary` opens it, with the entry that it is to show. */
  goDiaryDetailPage(): Answer
  /**
   * Pictures and films on the whole screen. They open from where they stand on the page below. What `about` draws for the
   * open one stands under it, together with the bar.
   */
  goExpandImageGallery(
    medias: readonly DiaryMedia[],
    index: number,
    about?: (index: number) => ReactNode,
  ): Answer
  goAbout(): Answer
  /** What helpers want to know of the device and the diary. */
  goAppBasicInfoPage(): Answer
  /** Every picture, film, sound and file that the diary has. */
  goAlbumPage(): Answer
  /** Which picture the calendar shows for a day. */
  goCalendarImageManager(): Answer
  /** The look of all cards. Answers the one that the person has confirmed. */
  goCustomDiaryCardTypePage(current: DiaryCardType): Answer<DiaryCardType>
  /** Asks for the look of some cards only. */
  goCustomDiaryCardTypeDialog(current: DiaryCardType): Answer<DiaryCardType>
  /** When a card has a button for comments. */
  goCustomCommentTypeDialog(): Answer
  /** How comments stand below the cards. */
  goCustomCommentTypePage(): Answer
  /** Which buttons float over the home page. */
  goCustomHomeDialog(): Answer
  /** Takes a new passcode. */
  goCreateScreenLock(): Answer
  /** Takes the lock off for whoever can open it. `part` is the one that the person wants to be rid of. */
  goCancelScreenLock(part: 'code' | 'device'): Answer
  /** The settings of Aliyun Drive as a place where the devices meet. */
  goAliDriverSync(): Answer
  goAudioPlayerPage(media: DiaryMedia): Answer
  goBaiduDriverSync(): Answer
  /** How much room the diary takes, and what of it can go. */
  goCache(): Answer
  /** From the left side of the home page, by itself or with the finger that draws it. */
  goDrawer(hand?: DrawInGesture): Answer
  /** The diary's own set of maple leaves, or that of the green comma. */
  goCalvorinMoodManagerEmoji(showMaple?: boolean): Answer
  /** What the editor's toolbar shows, and in which order. */
  goCustomEditFunctionOrderPage(): Answer
  /** In which order the buttons for words stand. */
  goCustomRichEditorOrderPage(): Answer
  /** Whether the buttons for words stand in one line, or all in sight. */
  goCustomRichEditorStyleDialog(): Answer<RichEditorStyle>
  goEmoji(): Answer
  /** Takes the name of a new tag, or the new name of one that there is. */
  goEditOrCreateTagPage(tag?: Tag): Answer
  /** A text of the makers, to read. */
  goDocument(title: string, text: string): Answer
  goErrorPage(): Answer
  goExport(): Answer
  goExportHtml(): Answer
  goGallery(): Answer
  /** What the widgets of the home screen show, and how. */
  goConfigWidget(): Answer
  /** The sign of the diary among the device's programs. */
  goIconSettings(): Answer
  goImport(): Answer
  goICloudSync(): Answer
  goLocale(): Answer
  /** Signing in to the account, or up. */
  goLoginOrRegister(): Answer
  goResetPwd(): Answer
  /** The person who writes the diary, and their account. */
  goUser(): Answer
  /** Deleting the account. */
  goCancelCount(): Answer
  /** From one device to another in the same network. */
  goLocalSendSync(): Answer
  /** The copy of the diary in a folder. */
  goLocalSync(): Answer
  /** Leads through a new diary, or through one that there is, once more. */
  goOnboarding(): Answer
  /** To where the app is rated, outside of the diary. */
  goReview(): void
  /** Old days by chance. */
  goReviewRandomPage(): Answer
  /** What the latest import or sync has to say, and the logs of those before it. */
  goRunLog(kind: RunLogKind): Answer
  goRunLogFiles(kind: RunLogKind): Answer
  /** `SearchInfoState` opens it. */
  goSearch(): Answer
  /**
   * The picture behind the home page. With what a theme has, perhaps nothing, it answers with that theme's new one, and
   * changes nothing else.
   */
  goSelectHomeBackground(ofTheme?: {
    readonly homeBg: HomeBackgroundConfig | null
  }): Answer<HomeBackgroundConfig>
  goSettings(): Answer
  /** These entries, in this order, as a picture that can leave the diary. */
  goShare(ids: readonly string[]): Answer
  /** The same for one day of several years. Years without an entry, and blurred ones, stay at home. */
  goShareFiveYearDiary(days: readonly DayOfYears[]): Answer
  /** The month of that day as a picture. It begins as the calendar of the home page looks. */
  goShareCalendar(day: DayMs): Answer
  /** The year that one looks back at, or another one, as a picture. */
  goShareYearCalendar(): Answer
  /** The diary in numbers. */
  goStatistical(): Answer
  /** Everything that carries the diary off this device, or back onto it. */
  goSyncPage(): Answer
  goTagSettings(): Answer
  /** From the right side of the home page. */
  goTagsDrawer(hand?: DrawInGesture): Answer
  goTemplatePage(): Answer
  /** A new template, or one that there is. */
  goTemplateEditPage(template?: DiaryTemplateData): Answer
  /** A new theme, or one that there is. */
  goAddCustomThemeSettings(theme?: ThemeColor): Answer
  goCustomThemeSettings(): Answer
  /** The home page as a theme draws it. */
  goThemePreview(theme: ThemeColor): Answer
  /** Sends a theme to the market, given as a link. */
  goThemePost(link: string): Answer
  goThemeMarket(): Answer
  goTemplateMarket(): Answer
  /** Sends a template to the market. True when it has arrived. */
  goTemplatePost(template?: DiaryTemplateData): Answer<boolean>
  goThemeSettings(): Answer
  /** The diary's font, or with `forTheme` one that a theme is to bring: then nothing else changes. */
  goSelectFont(forTheme?: { readonly font: ThemeFontInfo | null }): Answer<FontPreference>
  /** Letters for a picture. */
  goSelectFontInfo(font: FontPreference): Answer<FontPreference>
  goTrashPage(): Answer
  /** What each release of the diary has brought. */
  goUpdateLog(): Answer
  goUpdateLogShare(log: UpdateLog): Answer
  /** How the diary looks and behaves; 3 is the tab of the editor's page. */
  goUISettings(tab?: number): Answer
  /** Tools that mend what earlier versions have left behind. */
  goVersionTool(): Answer
  goVideoPlayerPage(media: DiaryMedia): Answer
  /** Whoever wants to see the colours while they are turned gets each of them; the page below stays in sight then. */
  pickColor(color: number, onTurn?: (color: number) => void): Answer<number>
  goWebDAVSync(): Answer
  pickTagColor(color: number): Answer<number>
  /** The text that parts an entry, as an embed holds it. */
  selectDivider(): Answer<string>
  /** The empty answer means none; null, that all stays as it was. */
  selectMood(): Answer<string>
  selectLocation(): Answer<ChosenPlace>
  selectOneTag(): Answer<Tag>
  /** Gets the ids of those that are chosen already. An empty answer means none; null, that all stays as it was. */
  selectTag(chosen: readonly string[]): Answer<readonly Tag[]>
  /** Among the tags that this part of the album has. */
  selectAlbumTag(tab: AlbumTabType, chosen: readonly string[]): Answer<readonly Tag[]>
  /** Hangs on the button that asks for it. */
  selectTemplate(button: HTMLElement): Answer<DiaryTemplateData>
  /** What can be done with one picture. */
  shareImage(media: DiaryMedia): Answer
  /** By what the diary is locked, and when. */
  showAppLockSelector(): Answer
  /** How the calendar looks. */
  showCalendarStyle(): Answer
  /** How the sync goes that runs, or how the last one ended. */
  showSyncStatus(): Answer
  /** Asks for consent until there is an answer. */
  showPrivacyDialog(): Answer
  /** Congratulates for a moment, and closes by itself. */
  showBirthdayDialog(): Answer
  /** What can be done with the entries that are chosen in a list. */
  showDiaryOp(): Answer
  /** What can be done with a file, by its stored path. Copies that leave the diary bear the name, or else that of the file. */
  showFileOpDialog(path: string, name?: string): Answer
  /** Answers the recording when the person has ended it, and nothing when they don't want it. */
  startRecord(): Answer<RecordInfo>
  takePhoto(): Answer<File>
  /** The page of a store where the newest release is. */
  toMarket(): void
}

export interface ChosenPlace {
  readonly text: string
  /** Left out for one that the person has typed. */
  readonly extra?: DiaryLocationExtra
}

export interface NewDiary {
  /** Left out, it is today, and tomorrow for a time capsule. */
  readonly date?: DayMs | undefined
  readonly isCapsule?: boolean
  /** The words that it begins with. */
  readonly text?: string
  /** The tag that it begins with. */
  readonly tagId?: string
}

export interface EditRequest extends NewDiary {
  readonly diary?: Diary
}
