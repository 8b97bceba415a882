import { CustomThemeConfig } from '../records/custom_theme_config.ts'
import { DiaryConfig } from '../records/diary_config.ts'
import { DiaryUser } from '../records/diary_user.ts'
import { FontPreference } from '../records/font_preference.ts'
import { HomeBackgroundConfig } from '../records/home_background_config.ts'
import { PinDiaries } from '../records/pin_diary.ts'
import { ProConfig } from '../records/pro_config.ts'
import type { RecordFunctions } from '../records/record.ts'
import { SecondaryConfig } from '../records/secondary_config.ts'
import { SyncPreference } from '../records/sync_preference.ts'
import { WebDAVInfo } from '../records/web_dav_info.ts'

/** The settings that are records: each lies under its key as a JSON text. */
const records = {
  diary_preference: DiaryConfig,
  pro_preference: ProConfig,
  secondary_config: SecondaryConfig,
  pin_diary: PinDiaries,
  sync_preference: SyncPreference,
  user: DiaryUser,
  web_dav: WebDAVInfo,
  theme_config: CustomThemeConfig,
  font_preference: FontPreference,
  homeBackgroundConfig: HomeBackgroundConfig,
}

export type RecordKey = keyof typeof records
export type SettingRecord<Key extends RecordKey> = ReturnType<(typeof records)[Key]['of']>

export const recordKeys = Object.keys(records) as readonly RecordKey[]

/** Those in which a token, a password or a passcode can stand. */
export const privateKeys: readonly RecordKey[] = ['sync_preference', 'user', 'web_dav', 'pro_preference']

export const isRecordKey = (key: string): key is RecordKey => Object.hasOwn(records, key)

/** What goes by the name of the record under a key. */
export const recordAt = <Key extends RecordKey>(key: Key) =>
  records[key] as unknown as RecordFunctions<SettingRecord<Key>, Partial<SettingRecord<Key>>>

/**
 * Stands in the page for a token or password that there is: the core keeps the real ones to itself. Written back, it
 * leaves the secret as it is. Nobody can type it.
 */
export const keptSecret = '\u0000'
