/*
 * Shows unused media files in rows of five and lets the user preview, play or delete them. The
 * list comes from orphanFileDiagnosisProvider, and the one piece of local state is the set of
 * selected paths, where null means that selection mode is off. That state decides what a tap does:
 * it toggles a file in selection mode, and otherwise opens the video player or the preview sheet.
 * Deleting from the sheet and from the selection bar both go through the same confirmation and
 * removal, which ends by leaving selection mode and fetching the list again.
 */
import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { CheckCircleIcon } from '@phosphor-icons/react/CheckCircle'
import { CheckSquareIcon } from '@phosphor-icons/react/CheckSquare'
import { SquareIcon } from '@phosphor-icons/react/Square'
import { useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { UnsavedWorkStorage } from '#app/bridge/unsaved_work_storage.ts'
import { usePopGuard } from '#app/layers/layer_context.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { deleteOrToast } from '#app/layers/toast_on_failure.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import styles from '#app/pages/about/about.module.css'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { orphanFileDiagnosisProvider } from '#app/state/about/maintenance.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { VirtualList } from '#app/widgets/lists/virtual_list.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { formatSize } from '#common/files/format_size.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { OrphanFileGridItem } from './orphan_file_grid_item.tsx'
import { OrphanFilePreviewSheet } from './orphan_file_preview_sheet.tsx'

const columns = 5

/** Page with the media files that no entry uses any more. The user can view and delete them. */
export function OrphanFileDiagnosisPage() {
  const answer = useWatch(orphanFileDiagnosisProvider)
  const orphans = useNotifier(orphanFileDiagnosisProvider)
  /** Paths of the selected files, or null outside of selection mode. */
  const [chosen, choose] = useState<ReadonlySet<string> | null>(null)
  // Empty while the answer has no value, so the summary row stays hidden and selecting all selects
  // nothing until files have arrived.
  const files = answer.value ?? []
  // Going back first ends selection mode. The guard returns true only if no selection was active,
  // so the first attempt clears the selection and the next one can leave the page.
  usePopGuard(() => {
    choose(null)
    return chosen === null
  })
  // The length check keeps an empty list from counting as fully selected, since 0 selected of 0
  // files would match.
  const isAll = files.length > 0 && chosen?.size === files.length

  // Deletes the files at these paths after a confirmation. A refusal returns early and keeps the
  // selection. Once a deletion was tried, the list is reloaded even if deleteOrToast reports no
  // success.
  const remove = async (paths: readonly string[], content: string) => {
    const isSure = await NavigationHelper.showWarn({
      title: S.confirmDeleteTitle,
      content,
      confirm: S.delete,
    })
    if (!isSure) return
    if (
      await deleteOrToast(() =>
        withLoadingCover('', () => core.storage.deleteUnused(UnsavedWorkStorage.all(), paths)),
      )
    )
      ToastHelper.showToast(S.deleteSuccess)
    await reload()
  }
  const open = async (file: DiaryMedia) => {
    if (chosen) {
      // A copy, because React compares state by identity and would ignore a set that was changed
      // in place.
      const next = new Set(chosen)
      // Set.delete returns true if the path was there, so this line toggles: a selected file is
      // dropped, another one is added. Deselecting the last file leaves an empty set, which keeps
      // selection mode on.
      if (!next.delete(file.path)) next.add(file.path)
      return choose(next)
    }
    // Videos go to the player and don't reach the sheet, so on this page they can be deleted only
    // through selection mode.
    if (file.mediaType === 'video') return void NavigationHelper.goVideoPlayerPage(file)
    const wantsToDelete = await NavigationHelper.showBottomDialog<boolean>(
      <OrphanFilePreviewSheet file={file} />,
      {
        showDragHandle: true,
      },
    )
    // The sheet only reports the wish to delete. The warning in remove still follows before the
    // file goes.
    if (wantsToDelete) await remove([file.path], S.orphanDeleteSingleConfirm)
  }
  // Leaves selection mode before refreshing, so that no selected path outlives the list it was
  // picked from.
  const reload = async () => {
    choose(null)
    await orphans.refresh()
  }
  const SelectAllIcon = isAll ? CheckSquareIcon : SquareIcon
  return (
    <PageScaffold
      scrollsItself
      appBar={
        <VomoAppBar
          title={S.orphanFileDiagnosisTitle}
          actions={
            <>
              <IconButton label={S.lookForOrphansAgain} onTap={() => void reload()}>
                <ArrowsClockwiseIcon size={22} />
              </IconButton>
              {chosen ? (
                <IconButton
                  label={isAll ? S.unselectAll : S.selectAll}
                  onTap={() => choose(new Set(isAll ? [] : files.map(({ path }) => path)))}
                >
                  <SelectAllIcon size={22} />
                </IconButton>
              ) : (
                <IconButton label={S.multiSelect} onTap={() => choose(new Set())}>
                  <CheckCircleIcon size={22} />
                </IconButton>
              )}
            </>
          }
        />
      }
    >
      {files.length > 0 && (
        <AppSection>
          <AppListTile
            title={S.orphanFilesSummary(
              files.length,
              formatSize(files.reduce((sum, { size }) => sum + size, 0)),
            )}
            trailing={false}
          />
        </AppSection>
      )}
      <div className={styles.files}>
        <QueryView
          answer={answer}
          nothing={<p className={styles.nothing}>{S.orphanNoFilesFound}</p>}
          onRetry={() => void orphans.refresh()}
        >
          {(found) => (
            <VirtualList items={toRows(found)} estimate={() => 76} footer={<AppSafeBottomSpace />}>
              {(row) => (
                <div className={styles.row}>
                  {row.files.map((file) => (
                    <OrphanFileGridItem
                      key={file.path}
                      file={file}
                      isChosen={chosen?.has(file.path)}
                      onTap={() => void open(file)}
                    />
                  ))}
                </div>
              )}
            </VirtualList>
          )}
        </QueryView>
      </div>
      {chosen && (
        <div className={styles.selectionBar}>
          <span>{S.selectedFileCount(chosen.size)}</span>
          <AppButton text={S.cancel} look="link" size="small" onTap={() => choose(null)} />
          <AppButton
            text={S.delete}
            size="small"
            isDisabled={chosen.size === 0}
            onTap={() => void remove([...chosen], S.orphanDeleteSelectedConfirm(chosen.size))}
          />
        </div>
      )}
    </PageScaffold>
  )
}

interface FileRow {
  /**
   * Path of the first file in the row, which identifies the row as long as paths are unique.
   */
  readonly id: string
  readonly files: readonly DiaryMedia[]
}

/**
 * Starts a row at each index divisible by columns and drops the other indexes through empty
 * arrays. With 12 files, rows start at 0, 5 and 10 and hold 5, 5 and 2 files, since slice stops at
 * the end of the list. An empty list gives no rows.
 */
function toRows(files: readonly DiaryMedia[]): FileRow[] {
  return files.flatMap(({ path }, index) =>
    index % columns === 0 ? [{ id: path, files: files.slice(index, index + columns) }] : [],
  )
}
