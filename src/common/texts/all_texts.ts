import { aboutTexts } from './table/about.ts'
import { accountTexts } from './table/account.ts'
import { albumTexts } from './table/album.ts'
import { appNoticeTexts } from './table/app_notices.ts'
import { appearanceTexts } from './table/appearance.ts'
import { calendarSettingsTexts } from './table/calendar_settings.ts'
import { cardTexts } from './table/card.ts'
import { commonTexts } from './table/common.ts'
import { dateAndColourPickerTexts } from './table/date_and_colour_pickers.ts'
import { driveErrorTexts } from './table/drive_errors.ts'
import { editorTexts } from './table/editor.ts'
import { errorTexts } from './table/errors.ts'
import { exportTexts } from './table/export.ts'
import { firstStartTexts } from './table/first_start.ts'
import { helpAndPrivacyTexts } from './table/help_and_privacy.ts'
import { homeTexts } from './table/home.ts'
import { homeScreenWidgetTexts } from './table/home_screen_widgets.ts'
import { importTexts } from './table/import.ts'
import { importLogTexts } from './table/import_log.ts'
import { lanSyncTexts } from './table/lan_sync.ts'
import { lockTexts } from './table/lock.ts'
import { mediaTexts } from './table/media.ts'
import { mediaViewerTexts } from './table/media_viewer.ts'
import { moodNameTexts } from './table/mood_names.ts'
import { onboardingTexts } from './table/onboarding.ts'
import { permissionTexts } from './table/permission.ts'
import { recycleBinTexts } from './table/recycle_bin.ts'
import { searchTexts } from './table/search.ts'
import { settingsMenuTexts } from './table/settings_menu.ts'
import { shareAsImageTexts } from './table/share_as_image.ts'
import { statisticsTexts } from './table/statistics.ts'
import { storageTexts } from './table/storage.ts'
import { syncTexts } from './table/sync.ts'
import { syncAndBackupSettingsTexts } from './table/sync_and_backup_settings.ts'
import { syncLogTexts } from './table/sync_log.ts'
import { tagTexts } from './table/tag.ts'
import { templateTexts } from './table/template.ts'
import { themeTexts } from './table/theme.ts'

/**
 * All texts of the app in English and Chinese. Each text is in the file of `table/` for the part of the app where users read
 * it.
 */
export const allTexts = {
  ...aboutTexts,
  ...accountTexts,
  ...albumTexts,
  ...appearanceTexts,
  ...calendarSettingsTexts,
  ...cardTexts,
  ...syncAndBackupSettingsTexts,
  ...driveErrorTexts,
  ...helpAndPrivacyTexts,
  ...editorTexts,
  ...errorTexts,
  ...exportTexts,
  ...mediaViewerTexts,
  ...homeTexts,
  ...importTexts,
  ...importLogTexts,
  ...lanSyncTexts,
  ...lockTexts,
  ...mediaTexts,
  ...moodNameTexts,
  ...onboardingTexts,
  ...permissionTexts,
  ...dateAndColourPickerTexts,
  ...appNoticeTexts,
  ...recycleBinTexts,
  ...searchTexts,
  ...settingsMenuTexts,
  ...shareAsImageTexts,
  ...commonTexts,
  ...firstStartTexts,
  ...statisticsTexts,
  ...storageTexts,
  ...syncTexts,
  ...syncLogTexts,
  ...tagTexts,
  ...templateTexts,
  ...themeTexts,
  ...homeScreenWidgetTexts,
}
