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
  /** Here and in the next three: snapshots of this device are passed over. */
  iCloudFilterSelfDevice: boolean().default(false),
  webDAVFilterSelfDevice: boolean().default(false),
  aliYunFilterSelfDevice: boolean().default(false),
  baiduFilterSelfDevice: boolean().default(false),
  /** When it last went well. */
  iCloudSyncTime: integer<Millis>().default(never),
  webDAVSyncTime: integer<Millis>().default(never),
  localSyncTime: integer<Millis>().default(never),
  aliYunSyncTime: integer<Millis>().default(never),
  baiduSyncTime: integer<Millis>().default(never),
  /** In milliseconds. */
  iCloudSyncInterval: integer().default(anHour),
  webDAVSyncInterval: integer().default(anHour),
  localSyncInterval: integer().default(anHour),
  aliYunSyncInterval: integer().default(anHour),
  baiduSyncInterval: integer().default(anHour),
  /** When the person was last reminded to set it up; 0 for never, or `neverAgain`. */
  lastRequestSyncConfigTime: integer().default(0),
  localSyncDir: text().default(''),
  /** As the person typed it; empty for the device's own. */
  deviceName: text().default(''),
  aliSyncConfig: nested(AliSyncConfig).nullable(),
  // Stored records spell these two with a capital D.
  baiDuSyncConfig: nested(SarnicBaiduAuth).nullable(),
  baiDuUserInfo: nested(SarnicBaiduUserInfo).nullable(),
})

export type SyncPreference = ReturnType<typeof fields.of>

/** How the person keeps the diary in step with other places. */
export const SyncPreference = {
  ...fields,

  /** Whether the diary is kept anywhere else. */
  isOn: ({ iCloudSync, webDAVSync, localSync, aliYunSync, baiduSync }: SyncPreference): boolean =>
    iCloudSync || webDAVSync || localSync || aliYunSync || baiduSync,

  /** The one that the sync button means: the first that is on. */
  currentSyncType(preference: SyncPreference): SyncType | null {
    if (preference.aliYunSync) return 'aliYunDriver'
    if (preference.webDAVSync) return 'webDav'
    if (preference.localSync) return 'local'
    return preference.baiduSync ? 'baiduDriver' : null
  },

  lastSyncTime: (preference: SyncPreference): Millis => currentTimes(preference).lastTime,

  currentSyncInterval: (preference: SyncPreference): number => currentTimes(preference).interval,

  /** How this device is called where others see it. */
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
