import { boolean, integer, listOf, nested, oneOf, real, text } from '#common/records/field.ts'
import { HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import { ButtonOrder } from '#common/records/legacy/button_order.ts'
import { record } from '#common/records/record.ts'
import { BallConfig } from './mood_ball_settings.ts'

/** When an entry's card shows its comment button. The preference `commentButtonType` stores a position in this list. */
export const commentButtonTypes = ['alwaysShow', 'onlyExist', 'neverShow'] as const

/** Ways of arranging the buttons in the editor. The preference `editStyle` stores a position in this list. */
export const richEditorStyles = ['grid', 'horList'] as const
export type RichEditorStyle = (typeof richEditorStyles)[number]

/** The app's own image picker and that of the device. The preference `imagePickerStyle` stores a position in this list. */
export const imagePickerStyles = ['wechat', 'system'] as const
export type ImagePickerStyle = (typeof imagePickerStyles)[number]

const imageStyles = ['calvorin', 'grid'] as const
export type ImageStyle = (typeof imageStyles)[number]

/**
 * The user's preferences. Fields marked as unused are no longer read. They keep the values that an older app version has
 * stored.
 */
export const DiaryConfig = record('DiaryConfig', {
  twentyFour: boolean().default(true),
  showTime: boolean().default(true),
  showMood: boolean().default(true), // unused
  showWeather: boolean().default(true), // unused
  showTag: boolean().default(true),
  showTimeLine: boolean().default(true), // unused
  /** Whether the newest entry comes first in the list of a day and in the five-year view. Otherwise the oldest does. */
  showTimeLineDesc: boolean().default(true),
  readClipboard: boolean().default(false),
  showWordCount: boolean().default(true),
  /** When cards show the comment button, as a position in `commentButtonTypes`. */
  commentButtonType: integer().default(0),
  showMoreButton: boolean().default(true),
  saveDraft: boolean().default(true), // unused
  doubleTapToPreviewImage: boolean().default(false), // unused
  /** Language of the app: "en" is English, everything else Chinese. */
  locale: text().default(''),
  diaryPlaceholder: text().default('assets/images/diary_thinking.svg'),
  imageQuality: integer().default(0), // unused
  tagManageOrder: integer().default(0), // unused
  tagSelectorOrder: integer().default(0), // unused
  addReviewToHome: boolean().default(true), // unused
  /** `add…ToHome` says whether the button of a feature is on the home page. Otherwise it is in the side drawer. */
  addStatisticsToHome: boolean().default(true),
  addAlbumToHome: boolean().default(true),
  addTagToHome: boolean().default(true), // unused
  addRandomReviewToHome: boolean().default(false),
  addTimeCapsuleToHome: boolean().default(true),
  homeRefresh: boolean().default(true), // unused
  homeLoadMore: boolean().default(true), // unused
  clickDiaryToEdit: boolean().default(true), // unused
  /** Whether the oldest comment of an entry comes first. Otherwise the newest does. */
  commentOrderByTimeLine: boolean().default(false),
  /** Whether the home page shows a Today button while another day is selected. */
  showNowButton: boolean().default(true),
  /** Whether the home page also shows the Today button while it lists something else than `defaultHomePageType`. */
  fixNowButton: boolean().default(true),
  showThatDay: boolean().default(true),
  /** Whether the home page shows the sync button even if no sync service is on. */
  showSyncButton: boolean().default(true),
  normalWeather: boolean().default(true),
  /** Whether a tap on an entry's card opens the entry for reading. Otherwise it opens the editor. */
  showDiaryDetail: boolean().default(false),
  simpleDiaryEvent: boolean().default(false),
  emojiWeather: boolean().default(false),
  showFestival: boolean().default(true),
  /** Emoji that the user has chosen as weathers, separated by commas. */
  emojiWeathers: text().default(''),
  /** Style of the cards that show entries, as a position in `diaryCardTypes`. */
  cardType: integer().default(0),
  buttonBgColor: integer().default(0), // unused
  useMapleEmoji: boolean().default(true), // unused
  useCalvorinEmoji: boolean().default(true), // unused
  useEmoji: boolean().default(true), // unused
  useLinkImage: boolean().default(true),
  /** Whether a tag of the second level is shown with the name of its parent. */
  showFirstLevelTag: boolean().default(true),
  showArchivedInManage: boolean().default(true), // unused
  showArchivedInOthers: boolean().default(false),
  /** Arrangement of the buttons in the editor, as a position in `richEditorStyles`. */
  editStyle: integer().default(0),
  showCommentFollowDiary: boolean().default(true),
  showCommentDefaultExpand: boolean().default(true), // unused
  agreePrivacy: boolean().default(false),
  /** Whether comments are shown as a timeline. Otherwise they are shown as threads. */
  timeLineComment: boolean().default(true),
  /** Whether an entry's text keeps its formats where the preference `simpleDiaryEvent` shortens it. */
  foldDiaryWithStyle: boolean().default(false),
  /** Whether the editor asks by itself if the entry should get the time and place of an added photo. */
  autoAlertImageTimes: boolean().default(false),
  /** Whether images are permanently made smaller before they are added to an entry. */
  compressImage: boolean().default(false),
  /** Whether a new entry gets the day that is selected in the calendar. Otherwise it gets today's date. */
  isBuLuMode: boolean().default(true),
  /** Whether the app shows smaller copies of images instead of the originals, to load them faster. */
  useCompressImage: boolean().default(true),
  vibrate: boolean().default(true),
  /** Image picker that the app uses, as a position in `imagePickerStyles`. */
  imagePickerStyle: integer().default(0),
  editBackButtonFunction: integer().default(0), // unused
  /** `lastRequest…Time` is when the user was last asked this question: an instant, 0 for never, or `neverAskAgainValue`. */
  lastRequestReviewTime: integer().default(0),
  lastRequestUseCompressImageTime: integer().default(0),
  /** Year of the annual report that was shown last, or 0 if none has been shown yet. */
  annualReportShownYear: integer().default(0),
  imageStyle: oneOf(imageStyles).default('calvorin'),
  editButtonOrder: listOf(ButtonOrder).default([]), // unused
  openWebInApp: boolean().default(true), // unused
  /** List that the home page shows after a tap on the Today button. */
  defaultHomePageType: integer<HomeEntryList>().default(HomeEntryList.calendar),
  /** First year of the five-year view. It and the last one are 0 until the app sets them at its first start. */
  fiveYearStartYear: integer().default(0),
  fiveYearEndYear: integer().default(0),
  showCurrentYearInThisDayThatYear: boolean().default(true),
  ballConfig: nested(BallConfig).default(BallConfig.of({})),
  autoReadImageLocation: boolean().default(false),
  convertHeicToJpgOnImport: boolean().default(true),
  useLivePhotoInAndroid: boolean().default(true),
  useNewest10Images: boolean().default(true),
  toolbarIconSize: real().default(22),
})

export type DiaryConfig = ReturnType<typeof DiaryConfig.of>
