/*
 * Fills the device facts, then starts the usage log, and names the user to it three seconds later.
 */
import { UsageLog } from '#core/errors/usage_log.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { ThisDeviceFacts } from './this_device_facts.ts'

/** Starts everything that needs the user's consent to the privacy notice. */
export function initAfterConsent(locator: ServiceLocator): void {
  const usage = locator.get(UsageLog)
  locator.get(ThisDeviceFacts).initDeviceInfo()
  usage.init()
  // The user is looked up when the timer fires. `unref` lets the process end without waiting for
  // it.
  setTimeout(() => {
    const user = locator.get(KeyValueStore).record('user')
    if (user) usage.setUserId(user.email || user.nickname)
  }, 3000).unref()
}
