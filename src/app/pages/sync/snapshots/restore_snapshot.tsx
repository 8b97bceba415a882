/*
 * Takes a restore through its steps in order: list the files, let the user choose and confirm one,
 * ask the core to restore it, then follow the sync job until it ends. Each step can end the flow
 * early, with a toast for a failure and silently if the user backs out. The dialog components
 * don't restore anything themselves: they return the chosen file by closing the bottom dialog with
 * it.
 */
import { core } from '#app/bridge/core.ts'
import { repairVideoThumbnails } from '#app/device/repair_video_thumbnails.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { showJobProgress } from '#app/layers/show_job_progress.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { AppClearView } from '#app/widgets/buttons/app_circle_button.tsx'
import { formatSize } from '#common/files/format_size.ts'
import { SyncFile } from '#common/records/sync/remote_file.ts'
import { syncJobKind } from '#common/records/sync/sync_job.ts'
import type { SyncService } from '#common/records/sync/sync_service.ts'
import { S } from '#common/texts/s.ts'
import styles from './restore_snapshot.module.css'

/** Lists the database snapshots that all devices have uploaded, and merges the one that the user chooses. */
export async function restoreSnapshot(type: SyncService): Promise<void> {
  const { succeeded, message, files } = await withLoadingCover('', () => core.sync.listDbFiles(type))
  if (!succeeded) return ToastHelper.showToast(message)
  const file = await NavigationHelper.showBottomDialog<SyncFile>(<Snapshots files={files} />, {
    halfScreen: true,
    halfScreenHeightPercent: 0.8,
    showDragHandle: true,
    surfaceColor: true,
  })
  if (!file) return
  // Null means that the core reported no problem, and only then is there a job whose progress can
  // be shown.
  const problem = await core.sync.restoreDbFile(type, file)
  if (problem !== null) return ToastHelper.showToast(problem)
  const job = await showJobProgress(syncJobKind, '')
  if (!job) return ToastHelper.showToast(S.syncFailedBecause(S.errorStopped))
  // Runs only after a successful job, and isn't awaited, so the restore counts as finished while
  // thumbnails are still being repaired.
  if (job.result?.succeeded) void repairVideoThumbnails({ again: true })
}

function Snapshots({ files }: { readonly files: readonly SyncFile[] }) {
  const { titleId } = useLayer()
  return (
    <div className={styles.sheet}>
      <header className={styles.header}>
        <AppClearView onTap={NavigationHelper.pop} />
        <h2 id={titleId}>{S.selectDatabaseFileTitle}</h2>
      </header>
      <p className={styles.caption}>{S.operateUnderDeveloperGuide}</p>
      <ul className={styles.list}>
        {files.map((file) => (
          <Snapshot key={file.path} file={file} />
        ))}
      </ul>
    </div>
  )
}

function Snapshot({ file }: { readonly file: SyncFile }) {
  const choose = async () => {
    const isSure = await NavigationHelper.showWarn({
      title: S.restoreDatabaseConfirmTitle,
      content: S.restoreDatabaseConfirmBody,
    })
    // The confirmation lies on top of the list. Refusing it leaves the list open for another
    // choice, while agreeing closes it with the file as the result.
    if (isSure) NavigationHelper.pop(file)
  }
  // A size of 0 or less is left out, and the label then names just the device.
  const size = file.size > 0 ? S.syncDbFileSizeLine(formatSize(file.size)) : ''
  return (
    <li className={styles.snapshot}>
      <span className={styles.words}>
        <SnapshotName name={file.name} />
        <small>{S.fromDeviceLabel(SyncFile.deviceName(file)) + size}</small>
      </span>
      <AppButton text={S.restore} size="small" onTap={() => void choose()} />
    </li>
  )
}

/**
 * File name of a snapshot. Its time is highlighted, because the names differ by it. The gaps in the name aren't spaces, so that
 * a copied name stays correct.
 */
function SnapshotName({ name }: { readonly name: string }) {
  // For `db_v3_phone_20240131235959.db`, `before` is `db_v3_phone_`, the date parts are 2024, 01,
  // 31, 23, 59 and 59, and `after` is `.db`. A name without an underscore followed by 14 digits
  // doesn't match: `before` then falls back to the whole name, and the other parts are undefined
  // and render as nothing.
  const [, before = name, year, month, day, hour, minute, second, after] =
    /^(.*_)(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)(\d\d)(.*)$/.exec(name) ?? []
  // Splits before the last part that ends in an underscore, so `db_v3_phone_` becomes `db_v3_` and
  // `phone_`. Both lookarounds match no characters, so nothing is lost and the pieces still add up
  // to the full name. With a single part, such as `phone_`, there is no split and `device` stays
  // empty.
  const [version = '', device = ''] = before.split(/(?<=_)(?=[^_]+_$)/)
  return (
    <span className={styles.name}>
      {version}
      <wbr />
      {device}
      <wbr />
      <span className={styles.time}>
        {[year, month, day, hour, minute].map((part, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a date never change their order
          <b key={index}>{part}</b>
        ))}
        {second}
        <wbr />
        {after}
      </span>
    </span>
  )
}
