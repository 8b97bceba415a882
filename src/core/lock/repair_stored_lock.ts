import { Logger } from '#common/logging/logger.ts'
import { ProConfig } from '#common/records/preferences/lock_and_mood_config.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { SecretStore } from '#core/settings/secret_store.ts'
import { ScreenLockHelper } from './passcode_hash.ts'
import type { WebAuthnKeys } from './web_authn_keys.ts'

const logger = new Logger('DiaryLock')

/**
 * Removes a stored passcode or device key with which nobody could unlock the diary any more. Hashes a passcode that an earlier
 * app version has stored as plain text.
 */
export async function repairStoredLock(
  settings: KeyValueStore,
  secrets: SecretStore,
  keys: WebAuthnKeys,
): Promise<void> {
  const { screenLock = '', appLockType = 0 } = settings.record('pro_preference') ?? {}
  const change = (lock: Partial<ProConfig>) =>
    settings.put(
      'pro_preference',
      ProConfig.toJsonText({ ...ProConfig.of({}), ...settings.record('pro_preference'), ...lock }),
    )

  if (appLockType !== 0 && keys.all.length === 0) {
    logger.severe('The device key is missing, so the diary can’t be unlocked with this device any more')
    change({ appLockType: 0 })
  }
  if (screenLock !== '' && ScreenLockHelper.digitCount(screenLock) === 0) {
    logger.severe('The stored passcode can’t be read, so it was removed')
    await secrets.put('passcode.unreadable', screenLock).catch(() => {})
    change({ screenLock: '' })
  }
  if (!ScreenLockHelper.isPlain(screenLock)) return
  const record = await ScreenLockHelper.encode(screenLock)
  // Don't store the hash if the user has removed the passcode while it was being hashed.
  if (settings.record('pro_preference')?.screenLock === screenLock) change({ screenLock: record })
}
