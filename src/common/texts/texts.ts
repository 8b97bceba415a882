import { aboutTexts } from './table/about.ts'
import { accountTexts } from './table/account.ts'
import { albumTexts } from './table/album.ts'
import { appearanceTexts } from './table/appearance.ts'
import { calendarTexts } from './table/calendar.ts'
import { cardTexts } from './table/card.ts'
import { dataManagementTexts } from './table/data_management.ts'
import { documentTexts } from './table/documents.ts'
import { driveErrorTexts } from './table/drive_errors.ts'
import { editorTexts } from './table/editor.ts'
import { errorTexts } from './table/errors.ts'
import { exportTexts } from './table/export.ts'
import { galleryTexts } from './table/gallery.ts'
import { homeTexts } from './table/home.ts'
import { importTexts } from './table/import.ts'
import { importLogTexts } from './table/import_log.ts'
import { lanSyncTexts } from './table/lan_sync.ts'
import { lockTexts } from './table/lock.ts'
import { mediaTexts } from './table/media.ts'
import { moodTexts } from './table/mood.ts'
import { onboardingTexts } from './table/onboarding.ts'
import { permissionTexts } from './table/permission.ts'
import { pickerTexts } from './table/picker.ts'
import { recycleBinTexts } from './table/recycle_bin.ts'
import { searchTexts } from './table/search.ts'
import { settingsTexts } from './table/settings.ts'
import { shareTexts } from './table/share.ts'
import { sharedTexts } from './table/shared.ts'
import { startTexts } from './table/start.ts'
import { statisticsTexts } from './table/statistics.ts'
import { storageTexts } from './table/storage.ts'
import { syncTexts } from './table/sync.ts'
import { syncLogTexts } from './table/sync_log.ts'
import { tagTexts } from './table/tag.ts'
import { templateTexts } from './table/template.ts'
import { themeTexts } from './table/theme.ts'
import { widgetTexts } from './table/widget.ts'

/** All texts in both languages. Each is in the file of `table/` for the part of the app where users read it. */
export const texts = {
  ...aboutTexts,
  ...accountTexts,
  ...albumTexts,
  ...appearanceTexts,
  ...calendarTexts,
  ...cardTexts,
  ...dataManagementTexts,
  ...driveErrorTexts,
  ...documentTexts,
  ...editorTexts,
  ...errorTexts,
  ...exportTexts,
  ...galleryTexts,
  ...homeTexts,
  ...importTexts,
  ...importLogTexts,
  ...lanSyncTexts,
  ...lockTexts,
  ...mediaTexts,
  ...moodTexts,
  ...onboardingTexts,
  ...permissionTexts,
  ...pickerTexts,
  ...recycleBinTexts,
  ...searchTexts,
  ...settingsTexts,
  ...shareTexts,
  ...sharedTexts,
  ...startTexts,
  ...statisticsTexts,
  ...storageTexts,
  ...syncTexts,
  ...syncLogTexts,
  ...tagTexts,
  ...templateTexts,
  ...themeTexts,
  ...widgetTexts,
}
