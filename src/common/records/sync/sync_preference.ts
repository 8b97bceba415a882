import { boolean, integer, nested, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { PinYin } from '#common/records/tags/pin_yin.ts'
import { S } from '#common/texts/s.ts'
import { anHour } from '#common/time/durations.ts'
import type { Millis } from '#common/time/millis.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { AliSyncConfig } from './ali_sync_config.ts'
import { SarnicBaiduAuth, SarnicBaiduUserInfo } from './sarnic_baidu.ts'
import type { SyncType } from './sync_type.ts'

const never = 0 as Millis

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
  /** This and the next three: whether snapshots of this device are ignored. */
  iCloudFilterSelfDevice: boolean().default(false),
  webDAVFilterSelfDevice: boolean().default(false),
  aliYunFilterSelfDevice: boolean().default(false),
  baiduFilterSelfDevice: boolean().default(false),
  /** When the last successful sync was. The same holds for the next four. */
  iCloudSyncTime: integer<Millis>().default(never),
  webDAVSyncTime: integer<Millis>().default(never),
  localSyncTime: integer<Millis>().default(never),
  aliYunSyncTime: integer<Millis>().default(never),
  baiduSyncTime: integer<Millis>().default(never),
  /** In ms. */
  iCloudSyncInterval: integer().default(anHour),
  webDAVSyncInterval: integer().default(anHour),
  localSyncInterval: integer().default(anHour),
  aliYunSyncInterval: integer().default(anHour),
  baiduSyncInterval: integer().default(anHour),
  /** When the user was last reminded to set up sync: an instant, 0 for never, or `neverAgain`. */
  lastRequestSyncConfigTime: integer().default(0),
  localSyncDir: text().default(''),
  /** As the user has typed it. Empty for the device's own name. */
  deviceName: text().default(''),
  aliSyncConfig: nested(AliSyncConfig).nullable(),
  // Stored records spell these two with a capital D.
  baiDuSyncConfig: nested(SarnicBaiduAuth).nullable(),
  baiDuUserInfo: nested(SarnicBaiduUserInfo).nullable(),
})

export type SyncPreference = ReturnType<typeof fields.of>

/** The user's settings for sync. */
export const SyncPreference = {
  ...fields,

  /** Whether any sync service is on. */
  isOn: ({ iCloudSync, webDAVSync, localSync, aliYunSync, baiduSync }: SyncPreference): boolean =>
    iCloudSync || webDAVSync || localSync || aliYunSync || baiduSync,

  /** Returns the service that the sync button uses: the first one that is on. */
  currentSyncType(preference: SyncPreference): SyncType | null {
    if (preference.aliYunSync) return 'aliYunDriver'
    if (preference.webDAVSync) return 'webDav'
    if (preference.localSync) return 'local'
    return preference.baiduSync ? 'baiduDriver' : null
  },

  lastSyncTime: (preference: SyncPreference): Millis => currentTimes(preference).lastTime,

  currentSyncInterval: (preference: SyncPreference): number => currentTimes(preference).interval,

  /** Returns the name under which others see this device. */
  syncDeviceName: async ({ deviceName }: SyncPreference, deviceModel: string): Promise<string> =>
    deviceName || PinYin.spell(deviceModel.replaceAll(' ', '')),

  localSyncTimeStr: ({ localSyncTime }: SyncPreference): string =>
    localSyncTime === 0 ? S.notSyncBefore : TimeHelper.formatFullTime(localSyncTime),
}

function currentTimes(preference: SyncPreference): { lastTime: Millis; interval: number } {
  switch (SyncPreference.currentSyncType(preference)) {
    case 'aliYunDriver':
      return { lastTime: preference.aliYunSyncTime, interval: preference.aliYunSyncInterval }
    case 'webDav':
      return { lastTime: preference.webDAVSyncTime, interval: preference.webDAVSyncInterval }
    case 'local':
      return { lastTime: preference.localSyncTime, interval: preference.localSyncInterval }
    case 'baiduDriver':
      return { lastTime: preference.baiduSyncTime, interval: preference.baiduSyncInterval }
    default:
      return { lastTime: never, interval: 0 }
  }
}
