/*
 * Offers, under a caution heading, one row that starts the restore of a database snapshot from the
 * given service. The row doesn't wait for the restore, which shows its own dialogs and messages.
 */
import { restoreSnapshot } from '#app/pages/sync/snapshots/restore_snapshot.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import type { SyncService } from '#common/records/sync/sync_service.ts'
import { S } from '#common/texts/s.ts'

export function RestoreSnapshotSection({ type }: { readonly type: SyncService }) {
  return (
    <AppSection header={S.syncExperimentalSectionCaution}>
      <AppListTile title={S.restoreSpecificDatabaseFile} onTap={() => void restoreSnapshot(type)} />
    </AppSection>
  )
}
