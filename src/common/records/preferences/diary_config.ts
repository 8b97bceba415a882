import { boolean, integer, listOf, nested, oneOf, real, text } from '#common/records/field.ts'
import { HomeMode } from '#common/records/home/home_diary_type.ts'
import { record } from '#common/records/record.ts'
import { BallConfig } from './ball_config.ts'
import { ButtonOrder } from './button_order.ts'

/** In the order whose positions `commentButtonType` stores. */
export const commentButtonTypes = ['alwaysShow', 'onlyExist', 'neverShow'] as const
export type CommentButtonType = (typeof commentButtonTypes)[number]

/** In the order whose positions `editStyle` stores. */
export const richEditorStyles = ['grid', 'horList'] as const
export type RichEditorStyle = (typeof richEditorStyles)[number]

/** The diary's own picker and the device's, in the order whose positions `imagePickerStyle` stores. */
export const imagePickerStyles = ['wechat', 'system'] as const
export type ImagePickerStyle = (typeof imagePickerStyles)[number]

const imageStyles = ['calvorin', 'grid'] as const
export type ImageStyle = (typeof imageStyles)[number]

/**
 * How the person likes the diary. Nothing reads what is marked as kept any more; it stays as an earlier version left
 * it.
 */
export const DiaryConfig = record('DiaryConfig', {
  twentyFour: boolean().default(true),
  showTime: boolean().default(true),
  showMood: boolean().default(true), // kept
  showWeather: boolean().default(true), // kept
  showTag: boolean().default(true),
  showTimeLine: boolean().default(true), // kept
  /** Newest first, in the list of a calendar day and over five years. */
  showTimeLineDesc: boolean().default(true),
  readClipboard: boolean().default(false),
  showWordCount: boolean().default(true),
  /** A position in `commentButtonTypes`. */
  commentButtonType: integer().default(0),
  showMoreButton: boolean().default(true),
  saveDraft: boolean().default(true), // kept
  doubleTapToPreviewImage: boolean().default(false), // kept
  /** "en" is English, everything else Chinese. */
  locale: text().default(''),
  diaryPlaceholder: text().default('assets/images/diary_thinking.svg'),
  imageQuality: integer().default(0), // kept
  tagManageOrder: integer().default(0), // kept
  tagSelectorOrder: integer().default(0), // kept
  addReviewToHome: boolean().default(true), // kept
  /** Here and in the next ones: on the home page, or else in the side drawer. */
  addStatisticsToHome: boolean().default(true),
  addAlbumToHome: boolean().default(true),
  addTagToHome: boolean().default(true), // kept
  addRandomReviewToHome: boolean().default(false),
  addTimeCapsuleToHome: boolean().default(true),
  homeRefresh: boolean().default(true), // kept
  homeLoadMore: boolean().default(true), // kept
  clickDiaryToEdit: boolean().default(true), // kept
  /** Oldest first. */
  commentOrderByTimeLine: boolean().default(false),
  /** The Today button leads back from another day. */
  showNowButton: boolean().default(true),
  /** The Today button also leads back from every other list mode. */
  fixNowButton: boolean().default(true),
  showThatDay: boolean().default(true),
  /** Also while no sync is on. */
  showSyncButton: boolean().default(true),
  normalWeather: boolean().default(true),
  /** A tap on a card shows the entry instead of editing it. */
  showDiaryDetail: boolean().default(false),
  simpleDiaryEvent: boolean().default(false),
  emojiWeather: boolean().default(false),
  showFestival: boolean().default(true),
  /** With commas between them. */
  emojiWeathers: text().default(''),
  /** A position in `diaryCardTypes`. */
  cardType: integer().default(0),
  buttonBgColor: integer().default(0), // kept
  useMapleEmoji: boolean().default(true), // kept
  useCalvorinEmoji: boolean().default(true), // kept
  useEmoji: boolean().default(true), // kept
  useLinkImage: boolean().default(true),
  /** A second-level tag goes together with its parent's name. */
  showFirstLevelTag: boolean().default(true),
  showArchivedInManage: boolean().default(true), // kept
  showArchivedInOthers: boolean().default(false),
  /** A position in `richEditorStyles`. */
  editStyle: integer().default(0),
  showCommentFollowDiary: boolean().default(true),
  showCommentDefaultExpand: boolean().default(true), // kept
  agreePrivacy: boolean().default(false),
  /** As a timeline, or else as threads. */
  timeLineComment: boolean().default(true),
  /** The short text of `simpleDiaryEvent` keeps its styles. */
  foldDiaryWithStyle: boolean().default(false),
  /** The editor asks by itself whether to take over a picture's time and place. */
  autoAlertImageTimes: boolean().default(false),
  /** Pictures are made smaller for good before they are added. */
  compressImage: boolean().default(false),
  /** A new entry takes the day that the calendar shows. */
  isBuLuMode: boolean().default(true),
  /** Pictures are shown from small copies. */
  useCompressImage: boolean().default(true),
  vibrate: boolean().default(true),
  /** A position in `imagePickerStyles`. */
  imagePickerStyle: integer().default(0),
  editBackButtonFunction: integer().default(0), // kept
  /** An instant, 0 for never asked, or `neverAgain`. The same holds for the next one. */
  lastRequestReviewTime: integer().default(0),
  lastRequestUseCompressImageTime: integer().default(0),
  /** 0 for none. */
  annualReportShownYear: integer().default(0),
  imageStyle: oneOf(imageStyles).default('calvorin'),
  editButtonOrder: listOf(ButtonOrder).default([]), // kept
  openWebInApp: boolean().default(true), // kept
  /** To which the Today button returns. */
  defaultHomePageType: integer<HomeMode>().default(HomeMode.calendar),
  /** 0 until it is chosen, as the next one. */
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
