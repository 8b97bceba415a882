import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'

/**
 * Changes the sync settings. Resolves once they are on the disk: renewed access tokens must not get lost, because the cloud
 * drive no longer accepts the old ones.
 */
export async function storeSyncPreference(
  settings: KeyValueStore,
  changes: Partial<SyncPreference>,
): Promise<void> {
  const known = settings.record('sync_preference') ?? SyncPreference.of({})
  settings.put('sync_preference', SyncPreference.toJsonText({ ...known, ...changes }))
  await settings.flushed()
}
