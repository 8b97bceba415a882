/*
 * Offers maintenance tools that the user starts by hand, from cleaning up pictures and tags to
 * repairing media files and loading a font. The two deletions share one path: a backup warning,
 * then a loading cover, then a success toast if the work went through. Picture repairs bring their
 * own progress and messages, so they run directly or behind a warning alone. The page keeps no
 * state of its own; it reads the current font and changes one image setting.
 */
import { core } from '#app/bridge/core.ts'
import { UnsavedWorkStorage } from '#app/bridge/unsaved_work_storage.ts'
import { makeMissingThumbnails, repairThumbnailsNow } from '#app/device/repair_video_thumbnails.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { deleteOrToast, saveOrToast } from '#app/layers/toast_on_failure.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { createAllCompressedCopies } from '#app/state/media/create_all_compressed_copies.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { fontConfigProvider } from '#app/theme/user_fonts/font_config.ts'
import { FontHelper } from '#app/theme/user_fonts/font_helper.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { Font, FontInfo } from '#common/records/themes/font_preference.ts'
import { S } from '#common/texts/s.ts'
import { repairImagePathsAndFormats } from './repair_image_paths_and_formats.ts'

/** Tools that repair data written by earlier app versions. */
export function VersionToolPage() {
  const config = useNotifier(diaryConfigStateProvider)
  const font = useWatch(fontConfigProvider)
  // Makes the compressed copies first and switches useCompressImage on only afterwards. If making
  // them throws, the setting stays as it was and no success message appears.
  const speedUp = async () => {
    await createAllCompressedCopies()
    config.change('useCompressImage', true)
    ToastHelper.showToast(S.operationSuccess)
  }
  const loadFont = async () => {
    // A font that isn't a file font has nothing to load and counts as there at once, because the
    // || skips loadFont. For a file font, the result of loadFont picks the message.
    const isThere = !Font.isFileFont(font) || (await FontHelper.loadFont(font.fontName))
    ToastHelper.showToast(isThere ? S.loadSuccess : S.loadFailed)
  }
  // Not every tool asks first. Statistics, missing previews, picture folders and compressed copies
  // start without a warning from this page, while the deletions, the thumbnail path repair,
  // picture endings and the HEIC conversion wait until a warning is confirmed.
  return (
    <PageScaffold appBar={<VomoAppBar title={S.versionTool} />}>
      <AppSection>
        <AppListTile title={S.cacheManage} onTap={NavigationHelper.goCache} />
      </AppSection>
      <AppSection>
        <AppListTile
          title={S.deleteDeletedDiaryImages}
          subtitle={S.deleteDeletedDiaryImagesDesc}
          onTap={() => void deleteUnusedPictures()}
        />
        <AppListTile
          title={S.deleteRepeatTagAssociations}
          subtitle={S.deleteRepeatTagAssociationsDesc}
          onTap={() => void deleteRepeatedTags()}
        />
        <AppListTile
          title={S.fixWordAndImageStatistics}
          subtitle={S.fixWordAndImageStatisticsDesc}
          onTap={() => void runWithLoading(() => core.diaryPieceDao.fixWordCountAndImageCount())}
        />
        <AppListTile
          title={S.generateVideoPreview}
          subtitle={S.generateVideoPreviewDesc}
          onTap={() => void makeMissingThumbnails()}
        />
        <AppListTile
          title={S.repairLegacyVideoThumbnailPath}
          onTap={() => void repairAfterWarning(repairThumbnailsNow)}
        />
      </AppSection>
      <AppSection header={S.mediaFiles}>
        <AppListTile
          title={S.upgradePicturePaths}
          subtitle={S.upgradePicturePathsDesc}
          onTap={() => void repairImagePathsAndFormats('folders')}
        />
        <AppListTile
          title={S.speedUpImageLoading}
          subtitle={S.forLowPerformanceDevices}
          onTap={() => void speedUp()}
        />
        <AppListTile
          title={S.mendPictureEndings}
          subtitle={S.mendPictureEndingsDesc}
          onTap={() => void repairAfterWarning(() => repairImagePathsAndFormats('endings'))}
        />
        <AppListTile
          title={S.convertOldHeic}
          subtitle={S.convertOldHeicDesc}
          onTap={() => void repairAfterWarning(() => repairImagePathsAndFormats('heic'))}
        />
      </AppSection>
      <AppSection>
        <AppListTile
          title={S.manualLoadFontFile}
          subtitle={S.currentFontFile(FontInfo.title(font.fontName))}
          onTap={() => void loadFont()}
        />
      </AppSection>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

/**
 * Runs the work under a loading cover and reports success only if the runner returns a truthy
 * value. The picture deletion passes deleteOrToast as the runner; the other callers keep the
 * default saveOrToast. What the work itself resolves to isn't shown to the user.
 */
async function runWithLoading(work: () => Promise<unknown>, runOrToast = saveOrToast): Promise<void> {
  if (await runOrToast(() => withLoadingCover(S.operationInProgress, work)))
    ToastHelper.showToast(S.operationSuccess)
}

const confirmWithBackupWarning = () =>
  NavigationHelper.showWarn({ content: S.stronglyRecommendBackupBeforeOperation })

async function deleteUnusedPictures(): Promise<void> {
  // UnsavedWorkStorage.all() stands inside the arrow function, so the unsaved work is read when
  // the deletion runs and not while the warning is still open.
  const remove = () => core.storage.deleteNoUsedImage(UnsavedWorkStorage.all())
  if (await confirmWithBackupWarning()) await runWithLoading(remove, deleteOrToast)
}

async function deleteRepeatedTags(): Promise<void> {
  if (await confirmWithBackupWarning())
    await runWithLoading(() => core.diaryTagRelDao.deleteRepeatDiaryTagRel())
}

/**
 * Adds no cover and no success toast, because repairImagePathsAndFormats shows its own progress
 * and result. A repair passed in here has to report its outcome itself.
 */
async function repairAfterWarning(repair: () => Promise<void>): Promise<void> {
  if (await NavigationHelper.showWarn({ content: S.backupBeforeOperationHint })) await repair()
}
