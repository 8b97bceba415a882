import { neverAskAgainValue } from '#common/records/preferences/never_ask_again_value.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { now } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import { AppDb } from '#core/db/app_db.ts'
import type { ServiceLocator } from '#core/service_locator.ts'

/** Minimum number of entries for reminding the user to set up the sync. Fewer entries could soon be written again. */
const minDiaries = 8
const reminderInterval = 15 * aDay

/** Whether to remind the user to set up the sync, because the diary exists only on this device. */
export function isSyncSetupReminderDue(locator: ServiceLocator, preference: SyncPreference): boolean {
  const { lastRequestSyncConfigTime: last } = preference
  if (SyncPreference.isOn(preference) || last === neverAskAgainValue) return false
  if (last !== 0) return now() - last >= reminderInterval
  const countSql = 'SELECT count(*) AS count FROM vomo_diary_piece WHERE deleted = 0'
  return (locator.get(AppDb).get<{ count: number }>(countSql)?.count ?? 0) >= minDiaries
}
