import { boolean, integer, nested, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { PinYin } from '#common/records/tags/pin_yin.ts'
import { S } from '#common/texts/s.ts'
import { anHour } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { AliSyncConfig } from './ali_sync_config.ts'
import { SarnicBaiduAuth, SarnicBaiduUserInfo } from './baidu_account.ts'
import { type SyncService, syncPreferencePrefixes, syncServicePriority } from './sync_service.ts'

const never = 0 as Instant

const fields = record('SyncPreference', {
  iCloudSync: boolean().default(false),
  webDAVSync: boolean().default(false),
  localSync: boolean().default(false),
  aliYunSync: boolean().default(false),
  baiduSync: boolean().default(false),
  iCloudSyncWifiOnly: boolean().default(false),
  webDAVSyncWifiOnly: boolean().default(false),
  aliYunSyncWifiOnly: boolean().default(false),
  baiduSyncWifiOnly: boolean().default(false),
  /** `…FilterSelfDevice` says whether syncs ignore all snapshots with the name of this device. */
  iCloudFilterSelfDevice: boolean().default(false),
  webDAVFilterSelfDevice: boolean().default(false),
  aliYunFilterSelfDevice: boolean().default(false),
  baiduFilterSelfDevice: boolean().default(false),
  /** `…SyncTime` is the time of the last successful sync. */
  iCloudSyncTime: integer<Instant>().default(never),
  webDAVSyncTime: integer<Instant>().default(never),
  localSyncTime: integer<Instant>().default(never),
  aliYunSyncTime: integer<Instant>().default(never),
  baiduSyncTime: integer<Instant>().default(never),
  /** `…SyncInterval` is the time between automatic syncs in ms. */
  iCloudSyncInterval: integer().default(anHour),
  webDAVSyncInterval: integer().default(anHour),
  localSyncInterval: integer().default(anHour),
  aliYunSyncInterval: integer().default(anHour),
  baiduSyncInterval: integer().default(anHour),
  /** Time at which the user was last reminded to set up sync: an instant, 0 for never, or `neverAskAgainValue`. */
  lastRequestSyncConfigTime: integer().default(0),
  localSyncDir: text().default(''),
  /** Name of this device, as the user has typed it. If it is empty, the name of the device's model is used instead. */
  deviceName: text().default(''),
  aliSyncConfig: nested(AliSyncConfig).nullable(),
  // `baiDu…` has a capital D, because stored records contain these names.
  baiDuSyncConfig: nested(SarnicBaiduAuth).nullable(),
  baiDuUserInfo: nested(SarnicBaiduUserInfo).nullable(),
})

export type SyncPreference = ReturnType<typeof fields.of>

/** The user's settings for sync: services, accounts and times. */
export const SyncPreference = {
  ...fields,

  /** Whether any sync service is on. */
  isOn: (preference: SyncPreference): boolean =>
    Object.values(syncPreferencePrefixes).some((prefix) => preference[`${prefix}Sync`]),

  /** Returns the first of the given sync services that is on, or undefined if none is. */
  findActive: <Service extends SyncService>(
    preference: SyncPreference,
    services: readonly Service[],
  ): Service | undefined => services.find((service) => preference[`${syncPreferencePrefixes[service]}Sync`]),

  /** Returns the sync service that the sync button uses, or null if no service is on. */
  currentSyncType: (preference: SyncPreference): SyncService | null =>
    SyncPreference.findActive(preference, syncServicePriority.current) ?? null,

  lastSyncTime(preference: SyncPreference): Instant {
    const type = SyncPreference.currentSyncType(preference)
    return type ? preference[`${syncPreferencePrefixes[type]}SyncTime`] : never
  },

  currentSyncInterval(preference: SyncPreference): number {
    const type = SyncPreference.currentSyncType(preference)
    return type ? preference[`${syncPreferencePrefixes[type]}SyncInterval`] : 0
  },

  /** Returns the name under which other devices see this device. */
  syncDeviceName: async ({ deviceName }: SyncPreference, deviceModel: string): Promise<string> =>
    deviceName || PinYin.spell(deviceModel.replaceAll(' ', '')),

  localSyncTimeStr: ({ localSyncTime }: SyncPreference): string =>
    localSyncTime === 0 ? S.notSyncBefore : TimeHelper.formatFullTime(localSyncTime),
}
