import { boolean, integer, listOf, nested, oneOf, real, text } from '#common/records/field.ts'
import { HomeEntryFilter } from '#common/records/home/home_diary_type.ts'
import { ButtonOrder } from '#common/records/legacy/button_order.ts'
import { record } from '#common/records/record.ts'
import { BallConfig } from './ball_config.ts'

/** `commentButtonType` stores a position in this list. */
export const commentButtonTypes = ['alwaysShow', 'onlyExist', 'neverShow'] as const

/** `editStyle` stores a position in this list. */
export const richEditorStyles = ['grid', 'horList'] as const
export type RichEditorStyle = (typeof richEditorStyles)[number]

/** The app's own image picker, and that of the device. `imagePickerStyle` stores a position in this list. */
export const imagePickerStyles = ['wechat', 'system'] as const
export type ImagePickerStyle = (typeof imagePickerStyles)[number]

const imageStyles = ['calvorin', 'grid'] as const
export type ImageStyle = (typeof imageStyles)[number]

/** The user's preferences. Fields marked as unused are no longer read. They keep what an older app version has stored. */
export const DiaryConfig = record('DiaryConfig', {
  twentyFour: boolean().default(true),
  showTime: boolean().default(true),
  showMood: boolean().default(true), // unused
  showWeather: boolean().default(true), // unused
  showTag: boolean().default(true),
  showTimeLine: boolean().default(true), // unused
  /** Whether the newest entry comes first in the list of a day and in the five-year view. */
  showTimeLineDesc: boolean().default(true),
  readClipboard: boolean().default(false),
  showWordCount: boolean().default(true),
  /** A position in `commentButtonTypes`. */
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
  /** This and the next fields: whether the feature is on the home page, or else in the side drawer. */
  addStatisticsToHome: boolean().default(true),
  addAlbumToHome: boolean().default(true),
  addTagToHome: boolean().default(true), // unused
  addRandomReviewToHome: boolean().default(false),
  addTimeCapsuleToHome: boolean().default(true),
  homeRefresh: boolean().default(true), // unused
  homeLoadMore: boolean().default(true), // unused
  clickDiaryToEdit: boolean().default(true), // unused
  /** Whether the oldest comment comes first. */
  commentOrderByTimeLine: boolean().default(false),
  /** Whether a Today button is shown when another day is selected. */
  showNowButton: boolean().default(true),
  /** Whether the Today button is also shown while the home page lists something else than `defaultHomePageType`. */
  fixNowButton: boolean().default(true),
  showThatDay: boolean().default(true),
  /** Whether the sync button is shown even if sync is off. */
  showSyncButton: boolean().default(true),
  normalWeather: boolean().default(true),
  /** Whether a tap on a card opens the entry for reading instead of editing. */
  showDiaryDetail: boolean().default(false),
  simpleDiaryEvent: boolean().default(false),
  emojiWeather: boolean().default(false),
  showFestival: boolean().default(true),
  /** The user's own weathers: emoji, separated by commas. */
  emojiWeathers: text().default(''),
  /** A position in `diaryCardTypes`. */
  cardType: integer().default(0),
  buttonBgColor: integer().default(0), // unused
  useMapleEmoji: boolean().default(true), // unused
  useCalvorinEmoji: boolean().default(true), // unused
  useEmoji: boolean().default(true), // unused
  useLinkImage: boolean().default(true),
  /** Whether a second-level tag is shown with the name of its parent. */
  showFirstLevelTag: boolean().default(true),
  showArchivedInManage: boolean().default(true), // unused
  showArchivedInOthers: boolean().default(false),
  /** A position in `richEditorStyles`. */
  editStyle: integer().default(0),
  showCommentFollowDiary: boolean().default(true),
  showCommentDefaultExpand: boolean().default(true), // unused
  agreePrivacy: boolean().default(false),
  /** Whether comments are shown as a timeline, or else as threads. */
  timeLineComment: boolean().default(true),
  /** Whether the short text of `simpleDiaryEvent` keeps its formats. */
  foldDiaryWithStyle: boolean().default(false),
  /** Whether the editor asks by itself to use the time and place of a photo. */
  autoAlertImageTimes: boolean().default(false),
  /** Whether images are made smaller for good before they are added. */
  compressImage: boolean().default(false),
  /** Whether a new entry gets the day that is selected in the calendar. */
  isBuLuMode: boolean().default(true),
  /** Whether images are shown from smaller copies. */
  useCompressImage: boolean().default(true),
  vibrate: boolean().default(true),
  /** A position in `imagePickerStyles`. */
  imagePickerStyle: integer().default(0),
  editBackButtonFunction: integer().default(0), // unused
  /** When the user was last asked: an instant, 0 for never, or `neverAskAgainTime`. The next field has the same form. */
  lastRequestReviewTime: integer().default(0),
  lastRequestUseCompressImageTime: integer().default(0),
  /** Year of the annual report that was shown last, or 0 if none was shown yet. */
  annualReportShownYear: integer().default(0),
  imageStyle: oneOf(imageStyles).default('calvorin'),
  editButtonOrder: listOf(ButtonOrder).default([]), // unused
  openWebInApp: boolean().default(true), // unused
  /** What the home page lists after a tap on the Today button. */
  defaultHomePageType: integer<HomeEntryFilter>().default(HomeEntryFilter.calendar),
  /** First year of the five-year view, or 0 until the user chooses one. The next field is the last year, in the same form. */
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
