/*
 * Shows the storage use of the app by folder and offers to clear what may be deleted. CachePage
 * loads the figures through storageUseProvider and passes them to Folders once they are known.
 * Every deletion there takes the same path through clear, which asks, deletes and then refreshes
 * the provider, so that the new sizes flow back into the rows.
 */
import { core } from '#app/bridge/core.ts'
import { UnsavedWorkStorage } from '#app/bridge/unsaved_work_storage.ts'
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { deleteOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import styles from '#app/pages/about/about.module.css'
import { OrphanFileDiagnosisPage } from '#app/pages/about/orphan_files/orphan_file_diagnosis_page.tsx'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { storageUseProvider } from '#app/state/about/maintenance.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { formatSize } from '#common/files/format_size.ts'
import type { FolderSize, StorageUse, TemporaryFolder } from '#common/files/storage_use.ts'
import { S } from '#common/texts/s.ts'

/** Page that shows how much disk space each folder of the app uses. Folders that aren't needed can be cleared. */
export function CachePage() {
  const answer = useWatch(storageUseProvider)
  const use = useNotifier(storageUseProvider)
  return (
    <PageScaffold
      appBar={<VomoAppBar title={S.cacheManage} actions={<PageHelpButton name="storageHelp" />} />}
    >
      <QueryView answer={answer} nothing={null} onRetry={() => void use.refresh()}>
        {(known) => <Folders {...known} />}
      </QueryView>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

/**
 * Gets the loaded figures as props and keeps no copy, so a refresh of the provider is enough to
 * update each row.
 */
function Folders({ database, folders, others, report }: StorageUse) {
  const container = useContainer()
  const use = useNotifier(storageUseProvider)
  // Shared by all rows that delete something. The caller passes a function instead of a started
  // deletion, because nothing may happen before the user has confirmed.
  const clear = async (deleteFiles: () => Promise<void>) => {
    const isSure = await NavigationHelper.showWarn({
      title: S.tip,
      content: S.deleteHint,
      confirm: S.delete,
    })
    if (!isSure) return
    // The success toast depends on a truthy result of deleteOrToast. The refresh below happens
    // either way, since a failed deletion may still have removed some files.
    if (await deleteOrToast(deleteFiles)) ToastHelper.showToast(S.deleteSuccess)
    await use.refresh()
  }
  // Builds the row of a folder that can be cleared without further conditions. The same key picks
  // the size to show and the folder to clear, so the two can't drift apart.
  const clearableFolder = (folder: TemporaryFolder, label: string, about: string) => (
    <AppListTile
      title={label}
      {...sizeProps(folders[folder])}
      subtitle={`${S.deletable}, ${about}`}
      onTap={() => void clear(() => core.storage.clear(folder))}
    />
  )
  // The cache folder has its own handler because it must not be cleared while useCompressImage is
  // on. In that case the user gets a toast that asks to turn the setting off first, and no
  // confirmation appears.
  const clearCache = () => {
    // Reads the setting at the moment of the tap. It isn't shown on this page, so there is no need
    // to watch it and redraw.
    if (container.read(diaryConfigStateProvider).useCompressImage)
      ToastHelper.showToast(S.disableSpeedUpImageLoadingFirst)
    else void clear(() => core.storage.clear('cache'))
  }
  const openUnusedFiles = async () => {
    await NavigationHelper.navPage(<OrphanFileDiagnosisPage />, { pageName: 'OrphanFileDiagnosisPage' })
    // Files may have been deleted on the page that was opened, so the sizes are loaded again after
    // navPage has finished.
    await use.refresh()
  }
  // In the last section, isDeletable decides between a row with a tap handler and a plain one
  // marked as not to be deleted. UnsavedWorkStorage.all() is called inside the function given to
  // clear, so it is read after the confirmation and not when the row is drawn. The section
  // disappears when there are no other files.
  return (
    <>
      <AppSection header={S.dataSection}>
        <AppListTile
          title={S.databaseFile}
          subtitle={S.doNotDelete}
          valueText={formatSize(database)}
          trailing={false}
        />
        <AppListTile
          title={S.imageDir}
          {...sizeProps(folders.image)}
          subtitle={`${S.doNotDelete}, ${S.imageDirDesc}`}
          onTap={() => void openUnusedFiles()}
        />
        <AppListTile
          title={S.fontFolder}
          {...sizeProps(folders.font)}
          subtitle={S.fontFolderDeleteHint}
          trailing={false}
        />
        <AppListTile title={S.homeBackgroundFolder} {...sizeProps(folders.homeBackground)} trailing={false} />
      </AppSection>
      <AppSection header={S.cacheSectionManualDelete}>
        {clearableFolder('export', S.exportDir, S.exportDirDesc)}
        {clearableFolder('import', S.importFolder, S.importDirDesc)}
        {clearableFolder('backup', S.backupDir, S.backupDirDesc)}
        {clearableFolder('restore', S.restoreDir, S.restoreDirDesc)}
        {clearableFolder('sync', S.syncDir, S.syncDirDesc)}
        {clearableFolder('temporary', S.imageCacheDir, S.imageCacheDirDesc)}
        <AppListTile
          title={S.otherCache}
          {...sizeProps(folders.cache)}
          subtitle={S.otherCacheDesc}
          onTap={clearCache}
        />
      </AppSection>
      {others.length > 0 && (
        <AppSection header={S.otherFilesOrFolders}>
          {others.map(({ name, bytes, isDeletable }) => (
            <AppListTile
              key={name}
              title={name}
              valueText={formatSize(bytes)}
              {...(isDeletable
                ? { onTap: () => void clear(() => core.storage.clearOther(name, UnsavedWorkStorage.all())) }
                : { subtitle: S.doNotDelete, trailing: false })}
            />
          ))}
        </AppSection>
      )}
      <p className={styles.report}>{report}</p>
    </>
  )
}

/** Size in bytes above which a folder's size is highlighted. */
const highlightedSize = 100 * 1024 ** 2

/**
 * Makes the props that the folder rows have in common, to be spread into AppListTile. The limit is
 * 104,857,600 bytes: a folder of exactly that size keeps the normal colour, and one more byte adds
 * valueColor. Below the limit the spread of false adds no property at all.
 */
const sizeProps = ({ name, bytes }: FolderSize) => ({
  note: `(${name})`,
  valueText: formatSize(bytes),
  ...(bytes > highlightedSize && { valueColor: 'inherit' }),
})
