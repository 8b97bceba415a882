import { ProConfig } from '#common/records/preferences/pro_config.ts'
import { ScreenLockHelper } from '#common/records/preferences/screen_lock_helper.ts'
import type { KeyValueStore } from './key_value_store.ts'

/** Earlier versions stored the passcode itself. It does not wait there until somebody opens the lock's page. */
export async function hidePasscode(settings: KeyValueStore): Promise<void> {
  const digits = settings.record('pro_preference')?.screenLock ?? ''
  if (!ScreenLockHelper.isPlain(digits)) return
  const screenLock = await ScreenLockHelper.encode(digits)
  const latest = settings.record('pro_preference')
  if (latest?.screenLock !== digits) return
  settings.put('pro_preference', ProConfig.toJsonText({ ...latest, screenLock }))
}
