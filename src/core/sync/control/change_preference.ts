import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'

/** Resolves when it is on the disk: a new token is the only one that the drive still takes. */
export async function changePreference(
  settings: KeyValueStore,
  changes: Partial<SyncPreference>,
): Promise<void> {
  const known = settings.record('sync_preference') ?? SyncPreference.of({})
  settings.put('sync_preference', SyncPreference.toJsonText({ ...known, ...changes }))
  await settings.flushed()
}
