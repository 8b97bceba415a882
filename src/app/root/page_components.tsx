/*
 * Holds the table through which the app opens its pages, sheets, dialogs, drawers and bars. An
 * entry that names a component makes a new element, passes on the caller's values as props and
 * hands it to an opening function of `NavigationHelper`; which function that is, and with which
 * options, decides how the thing appears. The result of that function goes back to the caller
 * untouched. Entries without a component here, such as `openEditor` or `goReview`, point straight
 * at a function of another module. Nothing is remembered between calls.
 */
import { DiaryOpView } from '#app/cards/selection/diary_op_view.tsx'
import { openAppStorePage, openReviewPage } from '#app/device/app_store_pages.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { Pages } from '#app/navigation/pages.ts'
import { AboutPage } from '#app/pages/about/about_page.tsx'
import { AppBasicInfoPage } from '#app/pages/about/diagnostics/app_basic_info_page.tsx'
import { DocumentPage } from '#app/pages/about/document_page.tsx'
import { ErrorLogPage } from '#app/pages/about/error_log_page.tsx'
import { CachePage } from '#app/pages/about/folder_sizes/cache_page.tsx'
import { VersionToolPage } from '#app/pages/about/repair_old_data/version_tool_page.tsx'
import { CancelCountPage } from '#app/pages/account/delete_account_page.tsx'
import { UserPage } from '#app/pages/account/edit_profile/user_page.tsx'
import { LoginOrRegisterView } from '#app/pages/account/login_or_register_view.tsx'
import { ResetPwdView } from '#app/pages/account/reset_pwd_view.tsx'
import { AlbumPage } from '#app/pages/album/album_page.tsx'
import { BirthdayDialog } from '#app/pages/birthday/birthday_dialog.tsx'
import { goCustomDiaryCardTypeDialog } from '#app/pages/choose_preset_card_style/card_style_for_shared_picture.ts'
import { CustomDiaryCardTypePage } from '#app/pages/choose_preset_card_style/custom_diary_card_type_page.tsx'
import { AppColorDialog } from '#app/pages/colour/app_color_dialog.tsx'
import { CommentEditDialog } from '#app/pages/comments/comment_edit_dialog.tsx'
import { ComponentGalleryPage } from '#app/pages/component_gallery/component_gallery_page.tsx'
import { DiaryDetailPage } from '#app/pages/detail/diary_detail_page.tsx'
import { DividerSelector } from '#app/pages/dividers/divider_selector.tsx'
import { DrawerPage } from '#app/pages/drawer/drawer_page.tsx'
import { ExportHtmlPage } from '#app/pages/export/export_html_page.tsx'
import { ExportPage } from '#app/pages/export/markdown/export_page.tsx'
import { SettingsFontPage } from '#app/pages/fonts/settings_font_page.tsx'
import { FontInfoSelectorDialog } from '#app/pages/fonts/shared_picture_font/font_info_selector_dialog.tsx'
import { HomeBackgroundPage } from '#app/pages/home/background/home_background_page.tsx'
import { CalendarImageManagerPage } from '#app/pages/home/calendar_day_covers/calendar_image_manager_page.tsx'
import { CalendarStyleSelector } from '#app/pages/home/dropdown_calendar/calendar_style_selector.tsx'
import { CustomHomeNavDialog } from '#app/pages/home/floating_buttons/custom_home_nav_dialog.tsx'
import { changeCommentDiaryOrder } from '#app/pages/home/order_and_filter/commented_entries_sheet.ts'
import { changeOrder } from '#app/pages/home/order_and_filter/entry_order_sheet.ts'
import { StarDiaryConfigView } from '#app/pages/home/order_and_filter/starred_entries_sheet.tsx'
import { ImportPage } from '#app/pages/import/import_page.tsx'
import { JobLogFilesPage } from '#app/pages/import_and_sync_logs/job_log_files_page.tsx'
import { LatestJobLogPage } from '#app/pages/import_and_sync_logs/latest_job_log_page.tsx'
import { LinkCardEditPage } from '#app/pages/links/link_card_edit_page.tsx'
import { LinkOptionView } from '#app/pages/links/open_or_share/link_option_view.tsx'
import { AppCreateScreenLockPage } from '#app/pages/lock/app_create_screen_lock_page.tsx'
import { AppUnlockScreenLockPage } from '#app/pages/lock/remove_app_lock_page.tsx'
import { SettingsPrivacyLockPage } from '#app/pages/lock/settings_privacy_lock_page.tsx'
import { TemplatePostPage } from '#app/pages/market/submission/template_post_page.tsx'
import { ThemePostPage } from '#app/pages/market/submission/theme_post_page.tsx'
import { TemplateMarketPage } from '#app/pages/market/template_market_page.tsx'
import { ThemeMarketPage } from '#app/pages/market/theme_market_page.tsx'
import { FileShareSheet } from '#app/pages/media/action_sheets/file_share_sheet.tsx'
import { ShareImageView } from '#app/pages/media/action_sheets/image_actions_sheet.tsx'
import { ImagePreviewGalleryView } from '#app/pages/media/gallery/image_preview_gallery_view.tsx'
import { LivePhotoConfirmationDialog } from '#app/pages/media/live_photos/keep_live_or_still_dialog.tsx'
import { CameraPage } from '#app/pages/media/photo_camera/camera_page.tsx'
import { RecordPage } from '#app/pages/media/record/record_page.tsx'
import { AudioPlayerPage } from '#app/pages/media/sound/audio_player_page.tsx'
import { VideoPlayer } from '#app/pages/media/video/video_player.tsx'
import { editMediaGroup } from '#app/pages/media_in_text/edit_media_group.tsx'
import { CalvorinMoodManagerPage } from '#app/pages/moods/built_in_moods_preview.tsx'
import { MoodSelector, moodSelectorPageName } from '#app/pages/moods/mood_selector.tsx'
import { MoodManagerPage } from '#app/pages/moods/own_emojis/mood_manager_page.tsx'
import { OnboardingPage } from '#app/pages/onboarding/onboarding_page.tsx'
import { LocationSelector, locationSelectorPageName } from '#app/pages/places/location_selector.tsx'
import { PrivacyDialog } from '#app/pages/privacy/privacy_dialog.tsx'
import { UpdateLogPage } from '#app/pages/releases/update_log_page.tsx'
import { UpdateLogSharePage } from '#app/pages/releases/update_log_share_page.tsx'
import { ReviewRandomPage } from '#app/pages/review/review_random_page.tsx'
import { SearchPage } from '#app/pages/search/search_page.tsx'
import { SettingsDataPage } from '#app/pages/settings/appearance_and_behaviour/page_with_tabs.tsx'
import { CustomImagePickerStyleDialog } from '#app/pages/settings/custom_image_picker_style_dialog.tsx'
import { CustomCommentTypePage } from '#app/pages/settings/how_cards_show_comments/custom_comment_type_page.tsx'
import { ImageStyleSelector } from '#app/pages/settings/image_style_selector.tsx'
import { SettingsIconPage } from '#app/pages/settings/settings_icon_page.tsx'
import { SettingsLocalePage } from '#app/pages/settings/settings_locale_page.tsx'
import { SettingsPage } from '#app/pages/settings/settings_page.tsx'
import { CustomCommentTypeDialog } from '#app/pages/settings/when_to_show_comment_button/custom_comment_type_dialog.tsx'
import { goShare, goShareFiveYearDiary } from '#app/pages/share/go_share.tsx'
import { ShareCalendarPage } from '#app/pages/share/month/share_calendar_page.tsx'
import { ShareYearCalendarPage } from '#app/pages/share/year/share_year_calendar_page.tsx'
import { StatisticalPage } from '#app/pages/statistical/statistical_page.tsx'
import { SyncLocalPage } from '#app/pages/sync/backup_to_folder/sync_local_page.tsx'
import { LocalSendSyncPage } from '#app/pages/sync/nearby/find_and_pair_devices/local_send_sync_page.tsx'
import { CloudServiceSettingsPage } from '#app/pages/sync/services/cloud_service_settings_page.tsx'
import { showSyncStatus } from '#app/pages/sync/status/show_sync_status.tsx'
import { SyncPage } from '#app/pages/sync/sync_backup_export_import/sync_page.tsx'
import { TagSettingsPage } from '#app/pages/tags/display_settings/tag_settings_page.tsx'
import { AlbumTagsSelectorDialog } from '#app/pages/tags/selection/album_tags_selector_dialog.tsx'
import { SingleTagSelectorDialog } from '#app/pages/tags/selection/single_tag_selector_dialog.tsx'
import { TagDialog } from '#app/pages/tags/selection/tag_dialog.tsx'
import { tagSelectorPageName } from '#app/pages/tags/selection/tag_dialog_layout.tsx'
import { TagEditOrCreatePage } from '#app/pages/tags/tag_edit_or_create_page.tsx'
import { TagsDrawerPage } from '#app/pages/tags/tags_drawer_page.tsx'
import { DiaryTemplatePage } from '#app/pages/templates/list/diary_template_page.tsx'
import { TemplateEditPage } from '#app/pages/templates/template_edit_page.tsx'
import {
  TemplateSelectorDialog,
  templateSelectorPageName,
} from '#app/pages/templates/template_selector_dialog.tsx'
import { SettingsCustomThemePage } from '#app/pages/theme/custom_theme_list/settings_custom_theme_page.tsx'
import { SettingsThemePage } from '#app/pages/theme/dark_mode_and_colour_page.tsx'
import { SettingsAddThemePage } from '#app/pages/theme/settings_add_theme_page.tsx'
import { ThemePreviewPage } from '#app/pages/theme/theme_preview_page.tsx'
import { TrashPage } from '#app/pages/trash/trash_page.tsx'
import { WidgetConfigPage } from '#app/pages/widgets/widget_config_page.tsx'
import { CustomRichEditorStyleDialog } from '#app/pages/write/formatting_buttons/grid_or_row/custom_rich_editor_style_dialog.tsx'
import { CustomRichEditorOrderPage } from '#app/pages/write/formatting_buttons/order/custom_rich_editor_order_page.tsx'
import { AlbumPickerPage } from '#app/pages/write/image_picker/album_picker_page.tsx'
import { openEditor } from '#app/pages/write/open_editor.tsx'
import { CustomEditFunctionOrderPage } from '#app/pages/write/toolbar_layout/custom_edit_function_order_page.tsx'
import { selectionBarTag } from '#app/state/selection/diary_selector.ts'

/**
 * Taken off the object once, while this module loads, so `NavigationHelper` has to be ready by
 * then, and a method replaced on it later would not reach the entries below. They are also called
 * without the object before the dot, so none of them may rely on `this`.
 */
const { navClearPage, navTransparentPage, navNoAnimPage, navPage, openDrawer } = NavigationHelper
/**
 * The name of what is opened goes into `pageName` for a bottom sheet, as it does for pages and
 * drawers, but into `tag` for a top dialog, an attached one and a bar. Half height is `halfScreen`
 * in the sheets and `isHalf` in the top dialogs. Whoever moves an entry from one kind to another
 * has to rename these options too.
 */
const { showAttached, showBar, showBottomDialog, showCenterDialog, showTopDialog } = NavigationHelper

/** Functions that open each page, sheet and panel: they say which component it has and how it appears. See `Pages`. */
export const pageComponents: Pages = {
  // Dragging and dismissing are both switched off, so that a stray swipe or a tap beside the sheet
  // does not take a half-written comment with it. The form itself therefore has to offer the way
  // out.
  addOrEditComment: (diaryId, comment) =>
    showBottomDialog(<CommentEditDialog diaryId={diaryId} comment={comment} />, {
      pageName: '/commentEditDialog',
      surfaceColor: true,
      enableDrag: false,
      isDismissible: false,
    }),
  // Passes no `pageName`, and neither do `showLinkOptions` and `showFileOpDialog`. Code that has
  // to recognise one of these three sheets by its name needs one added here first.
  chooseImageStyle: () => showBottomDialog(<ImageStyleSelector />, { showDragHandle: true }),
  // The limit is only passed on: nothing here compares `maxCount` with the length of `photos`, so
  // keeping to it is left to the page.
  chooseInAlbum: (photos, maxCount) =>
    navPage(<AlbumPickerPage photos={photos} maxCount={maxCount} />, { pageName: '/AlbumPickerPage' }),
  chooseImagePicker: () =>
    showBottomDialog(<CustomImagePickerStyleDialog />, {
      pageName: '/CustomImagePickerStyleDialog',
      showDragHandle: true,
    }),
  showLinkOptions: (address) => showBottomDialog(<LinkOptionView address={address} />),
  // Opened without any options, like `pickTagColor`, the other dialog in the centre. What the
  // caller learns is whatever `showCenterDialog` returns, so the arrow must go on returning it;
  // braces without a `return` would lose the answer.
  confirmLivePhotos: (photos) => showCenterDialog(<LivePhotoConfirmationDialog medias={photos} />),
  changeCommentDiaryOrder,
  changeOrder,
  // The sheet gets the configuration as it is at the moment of the call. If the caller's variable
  // is given another value later, the open sheet does not hear of it, since its element is made
  // only once.
  changeStarDiaryConfig: (config) =>
    showBottomDialog(<StarDiaryConfigView config={config} />, {
      pageName: '/StarDiaryConfigView',
      showDragHandle: true,
    }),
  openEditor,
  editMediaGroup,
  editSuperLink: (link) => navPage(<LinkCardEditPage link={link} />, { pageName: '/SuperLinkInputPage' }),
  // Takes no diary, because the page gets none as a prop: what it shows has to come from shared
  // state. `openDeepLink`, for example, hands the diary it has found to `diaryDetailProvider`.
  // Calling this entry alone chooses no diary.
  goDiaryDetailPage: () => navPage(<DiaryDetailPage />, { pageName: '/DiaryDetailPage' }),
  goAbout: () => navPage(<AboutPage />, { pageName: '/about' }),
  goAppBasicInfoPage: () => navPage(<AppBasicInfoPage />, { pageName: 'AppBasicInfoPage' }),
  goAlbumPage: () => navPage(<AlbumPage />, { pageName: '/albumPage' }),
  // One settings page serves four services, and `type` tells it which: `aliYunDriver` here,
  // `baiduDriver`, `iCloud` and `webDav` in the entries further down. Each has a `pageName` of its
  // own, so the four can be told apart by name though the component is the same. Another service
  // needs both a type that the page knows and a new name.
  goAliDriverSync: () =>
    navPage(<CloudServiceSettingsPage type="aliYunDriver" />, { pageName: '/SyncAliYunDriverPage' }),
  goAudioPlayerPage: (media) => navPage(<AudioPlayerPage media={media} />, { pageName: '/AudioPlayerPage' }),
  // `index` belongs to exactly the list passed as `medias` and is not checked here. A caller that
  // filters or sorts the list first has to work out the index afterwards, or the gallery is given
  // the place of another picture.
  goExpandImageGallery: (medias, index, about) =>
    navClearPage(<ImagePreviewGalleryView medias={medias} index={index} about={about} />, {
      pageName: '/ImagePreviewGalleryView',
    }),
  goCalendarImageManager: () =>
    navPage(<CalendarImageManagerPage />, { pageName: '/CalendarImageManagerPage' }),
  goCustomDiaryCardTypePage: (current) =>
    navPage(<CustomDiaryCardTypePage current={current} />, { pageName: '/CustomDiaryCardTypePage' }),
  goCustomDiaryCardTypeDialog,
  goCustomCommentTypeDialog: () =>
    showBottomDialog(<CustomCommentTypeDialog />, {
      pageName: '/CustomCommentTypeDialog',
      showDragHandle: true,
    }),
  goCustomCommentTypePage: () => navPage(<CustomCommentTypePage />, { pageName: '/CustomCommentTypePage' }),
  goCustomHomeDialog: () =>
    showBottomDialog(<CustomHomeNavDialog />, { pageName: '/CustomHomeDialog', showDragHandle: true }),
  goBaiduDriverSync: () =>
    navPage(<CloudServiceSettingsPage type="baiduDriver" />, { pageName: '/SyncBaiDuDriverPage' }),
  goCache: () => navPage(<CachePage />, { pageName: 'CachePage' }),
  // The counterpart of `goTagsDrawer`: this one comes from the left, that one from the right.
  // `gesture` goes through to `openDrawer` unread, so a drawer that follows a finger and one
  // opened by a button can share the entry.
  goDrawer: (gesture) => openDrawer(<DrawerPage />, { pageName: '/drawer', side: 'left', gesture }),
  // The default steps in only when the argument is left out or `undefined`. A call with no
  // argument passes `true`, whereas `false` stays `false`.
  goCalvorinMoodManagerEmoji: (showMaple = true) =>
    showBottomDialog(<CalvorinMoodManagerPage showMaple={showMaple} />, {
      pageName: '/CalvorinMoodManagerPage',
      surfaceColor: true,
    }),
  goCustomEditFunctionOrderPage: () =>
    navPage(<CustomEditFunctionOrderPage />, { pageName: '/CustomEditFunctionOrderPage' }),
  goCustomRichEditorOrderPage: () =>
    navPage(<CustomRichEditorOrderPage />, { pageName: '/CustomRichEditorStyleDialog' }),
  goCustomRichEditorStyleDialog: () =>
    showBottomDialog(<CustomRichEditorStyleDialog />, {
      pageName: '/CustomRichEditorStyleDialog',
      showDragHandle: true,
    }),
  goCreateScreenLock: () => navPage(<AppCreateScreenLockPage />, { pageName: '/AppCreateScreenLockPage' }),
  // Opening the page is all that happens here: `part` is handed on, and no lock is changed by the
  // call itself. A caller must not take the call for the removal of the lock.
  goCancelScreenLock: (part) =>
    navPage(<AppUnlockScreenLockPage part={part} />, { pageName: '/AppUnlockScreenLockPage' }),
  goEmoji: () => navPage(<MoodManagerPage />, { pageName: '/moodManager' }),
  // A bottom sheet, although both the entry and its component are called a page. The same holds
  // for `goLocale` and `goTagSettings`, so look at the opening function, not at the name, to learn
  // how something appears.
  goEditOrCreateTagPage: (tag) =>
    showBottomDialog(<TagEditOrCreatePage tag={tag} />, { pageName: '/editOrCreateTag' }),
  // The caller brings the finished title and text. The page name is the same for whatever document
  // is shown, so it cannot tell one document from another.
  goDocument: (title, text) =>
    navPage(<DocumentPage title={title} text={text} />, { pageName: 'DocumentPage' }),
  goErrorPage: () => navPage(<ErrorLogPage />, { pageName: 'ErrorLogPage' }),
  goExport: () => navPage(<ExportPage />, { pageName: 'ExportPage' }),
  goExportHtml: () => navPage(<ExportHtmlPage />, { pageName: 'ExportHtmlPage' }),
  // `openComponentGalleryFromConsole` asks for this page when the window receives an event called
  // `GalleryPage`. That event name and the `pageName` here, which begins with a slash, are two
  // separate strings: changing one does not change the other.
  goGallery: () => navPage(<ComponentGalleryPage />, { pageName: '/GalleryPage' }),
  goConfigWidget: () => navPage(<WidgetConfigPage />, { pageName: '/WidgetConfigPage' }),
  goIconSettings: () => navPage(<SettingsIconPage />, { pageName: '/SettingsIconPage' }),
  goImport: () => navPage(<ImportPage />, { pageName: 'ImportPage' }),
  goICloudSync: () => navPage(<CloudServiceSettingsPage type="iCloud" />, { pageName: '/iCloudSyncPage' }),
  goLocalSync: () => navPage(<SyncLocalPage />, { pageName: '/LocalSyncPage' }),
  goLoginOrRegister: () => navPage(<LoginOrRegisterView />, { pageName: 'LoginOrRegisterView' }),
  goResetPwd: () => navPage(<ResetPwdView />, { pageName: '/ResetPwdView' }),
  goUser: () => navPage(<UserPage />, { pageName: '/user' }),
  goCancelCount: () => navPage(<CancelCountPage />, { pageName: 'CancelCountPage' }),
  goLocalSendSync: () => navPage(<LocalSendSyncPage />, { pageName: 'LocalSendSyncPage' }),
  goLocale: () => showBottomDialog(<SettingsLocalePage />, { pageName: '/localeSettings' }),
  goOnboarding: () => navPage(<OnboardingPage />, { pageName: '/OnboardingPage' }),
  goReview: openReviewPage,
  goReviewRandomPage: () => navPage(<ReviewRandomPage />, { pageName: '/reviewRandomPage' }),
  // `kind` chooses whose log is meant, here for the latest log and in the next entry for the list
  // of log files. A caller that offers both has to pass the same kind to each.
  goJobLog: (kind) => navPage(<LatestJobLogPage kind={kind} />, { pageName: '/LatestJobLogPage' }),
  goJobLogFiles: (kind) => navPage(<JobLogFilesPage kind={kind} />, { pageName: '/JobLogFilesPage' }),
  goSearch: () => navPage(<SearchPage />, { pageName: '/search' }),
  goSelectHomeBackground: (ofTheme) =>
    navPage(<HomeBackgroundPage ofTheme={ofTheme} />, { pageName: '/HomeBackgroundPage' }),
  goSettings: () => navPage(<SettingsPage />, { pageName: '/settings' }),
  goShare,
  goShareFiveYearDiary,
  goShareCalendar: (day) => navPage(<ShareCalendarPage day={day} />, { pageName: '/ShareCalendarPage' }),
  goShareYearCalendar: () => navPage(<ShareYearCalendarPage />, { pageName: '/ShareYearCalendarPage' }),
  goStatistical: () => navPage(<StatisticalPage />, { pageName: '/statisticalPage' }),
  goSyncPage: () => navPage(<SyncPage />, { pageName: '/SyncPage' }),
  goTagSettings: () => showBottomDialog(<TagSettingsPage />, { pageName: '/TagSettingsPage' }),
  goTagsDrawer: (gesture) =>
    openDrawer(<TagsDrawerPage />, { pageName: '/tagsDrawer', side: 'right', gesture }),
  goTemplatePage: () => navPage(<DiaryTemplatePage />, { pageName: '/TemplatePage' }),
  goTemplateEditPage: (template) =>
    navPage(<TemplateEditPage template={template} />, { pageName: '/TemplatePage' }),
  // The theme goes to the form as a prop, and nothing is added or saved by opening it.
  // `goThemePreview` takes a theme in the same way but shows it under another page name.
  goAddCustomThemeSettings: (theme) =>
    navPage(<SettingsAddThemePage theme={theme} />, { pageName: '/SettingsAddThemePage' }),
  goCustomThemeSettings: () => navPage(<SettingsCustomThemePage />, { pageName: '/SettingsCustomThemePage' }),
  goThemePreview: (theme) =>
    navPage(<ThemePreviewPage theme={theme} />, {
      pageName: '/SettingsCustomThemePreviewPage',
    }),
  goSelectFont: (forTheme) =>
    navPage(<SettingsFontPage forTheme={forTheme} />, { pageName: 'SettingsFontPage' }),
  goSelectFontInfo: (font) =>
    showBottomDialog(<FontInfoSelectorDialog font={font} />, {
      pageName: '/FontInfoSelectorDialog',
      halfScreen: true,
      showDragHandle: true,
    }),
  goThemePost: (link) => navPage(<ThemePostPage link={link} />, { pageName: '/ThemePostPage' }),
  goThemeMarket: () => navPage(<ThemeMarketPage />, { pageName: '/ThemeMarketPage' }),
  goTemplateMarket: () => navPage(<TemplateMarketPage />, { pageName: '/TemplateMarketPage' }),
  goTemplatePost: (template) =>
    navPage(<TemplatePostPage template={template} />, { pageName: '/TemplatePostPage' }),
  goThemeSettings: () => navPage(<SettingsThemePage />, { pageName: '/SettingsThemePage' }),
  // Without an argument the page starts at index 0; `goUISettings(2)` starts it at index 2. The
  // number is not checked against the tabs that exist, so reordering the tabs in the page changes
  // where callers with a fixed number arrive.
  goUISettings: (tab = 0) => navPage(<SettingsDataPage initialIndex={tab} />, { pageName: '/uiSettings' }),
  goTrashPage: () => navPage(<TrashPage />, { pageName: '/TrashPage' }),
  goUpdateLog: () => navPage(<UpdateLogPage />, { pageName: '/updateLog' }),
  goUpdateLogShare: (log) => navPage(<UpdateLogSharePage log={log} />, { pageName: 'UpdateLogSharePage' }),
  goVersionTool: () => navPage(<VersionToolPage />, { pageName: '/VersionToolPage' }),
  // The only entry that opens its page through `navNoAnimPage`, and it passes no options, hence no
  // page name either.
  goVideoPlayerPage: (media) => navNoAnimPage(<VideoPlayer media={media} />),
  // The same ring appears in two ways, depending on whether the caller wants to follow the choice.
  // With `onTurn` it lies in a bottom sheet whose barrier is transparent, so that the page behind
  // keeps its true colours while they are tried out. Without it a top dialog opens and the
  // component gets no callback, so the caller has only the returned result to go by. Both use the
  // name `/colorSelector`, once as `pageName` and once as `tag`; keep them equal if code looks for
  // the picker by name.
  pickColor: (color, onTurn) =>
    onTurn
      ? showBottomDialog(<AppColorDialog look="ring" color={color} onTurn={onTurn} />, {
          pageName: '/colorSelector',
          barrierColor: 'transparent',
          surfaceColor: true,
        })
      : showTopDialog(<AppColorDialog look="ring" color={color} />, { tag: '/colorSelector' }),
  goWebDAVSync: () => navPage(<CloudServiceSettingsPage type="webDav" />, { pageName: '/webDAVSyncPage' }),
  // Shares `AppColorDialog` with `pickColor`, but asks for sliders in place of the ring and passes
  // no `onTurn`. A change to the component's props therefore touches three calls in this table.
  pickTagColor: (color) => showCenterDialog(<AppColorDialog look="sliders" color={color} />),
  selectDivider: () =>
    showBottomDialog(<DividerSelector />, {
      pageName: '/DividerSelector',
      halfScreen: true,
      showDragHandle: true,
      surfaceColor: true,
    }),
  // The tag is a constant exported beside the component, as it is for places, tags and templates.
  // Other code can then refer to the open dialog by the same constant; a string typed in here
  // could drift away from it unnoticed.
  selectMood: () => showTopDialog(<MoodSelector />, { tag: moodSelectorPageName, isHalf: true }),
  selectLocation: () => showTopDialog(<LocationSelector />, { tag: locationSelectorPageName, isHalf: true }),
  // This chooser, the one for the album and `selectTag` all use `tagSelectorPageName`. The tag
  // therefore says that some tag chooser is meant, not which of the three.
  selectOneTag: () => showTopDialog(<SingleTagSelectorDialog />, { tag: tagSelectorPageName, isHalf: true }),
  selectAlbumTag: (tab, chosen) =>
    showTopDialog(<AlbumTagsSelectorDialog tab={tab} chosen={chosen} />, {
      tag: tagSelectorPageName,
      isHalf: true,
    }),
  selectTag: (chosen) =>
    showTopDialog(<TagDialog chosen={chosen} />, { tag: tagSelectorPageName, isHalf: true }),
  // Needs the button itself as its first argument, since the dialog is attached to it. An entry
  // opened without an element on the page to hold on to has to use one of the other functions.
  selectTemplate: (button) =>
    showAttached(button, <TemplateSelectorDialog />, { tag: templateSelectorPageName }),
  shareImage: (media) =>
    showBottomDialog(<ShareImageView media={media} />, { pageName: 'ImageOpView', showDragHandle: true }),
  // Neither a swipe nor a tap outside may close the sheet, because a recording may be running in
  // it. Ending or giving up the recording is thus left to the controls of `RecordPage`.
  startRecord: () =>
    showBottomDialog(<RecordPage />, {
      pageName: '/RecordPage',
      enableDrag: false,
      isDismissible: false,
      surfaceColor: true,
    }),
  showAppLockSelector: () =>
    showBottomDialog(<SettingsPrivacyLockPage />, { pageName: '/appLock', showDragHandle: true }),
  showCalendarStyle: () =>
    showBottomDialog(<CalendarStyleSelector />, {
      pageName: 'CalendarStyleSelector',
      halfScreen: true,
      showDragHandle: true,
    }),
  // Closed to swipes and to taps outside, so the question cannot be brushed aside by accident.
  // Keep both options together: with only one of them off, the other way of dismissing the sheet
  // would remain.
  showPrivacyDialog: () =>
    showBottomDialog(<PrivacyDialog />, {
      pageName: '/PrivacyDialog',
      enableDrag: false,
      isDismissible: false,
      surfaceColor: true,
    }),
  // Opened as a page through `navClearPage`, like the picture gallery, in spite of the word dialog
  // in its name. Options meant for dialogs, such as `tag`, do not belong here.
  showBirthdayDialog: () => navClearPage(<BirthdayDialog />, { pageName: 'BirthdayDialog' }),
  takePhoto: () => navTransparentPage(<CameraPage />, { pageName: '/CameraPage' }),
  // The bar's tag comes from the module that holds the selection's state, not from the component.
  // State code can thus name the bar without importing any view.
  showDiaryOp: () => showBar(<DiaryOpView />, { tag: selectionBarTag }),
  showSyncStatus,
  showFileOpDialog: (path, name) =>
    showBottomDialog(<FileShareSheet path={path} name={name} />, { showDragHandle: true }),
  toMarket: openAppStorePage,
}
