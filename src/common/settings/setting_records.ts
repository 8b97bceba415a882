import { DiaryUser } from '#common/records/account/user_profile.ts'
import { PinDiaries } from '#common/records/entries/pin_diary.ts'
import { HomePageConfig } from '#common/records/home/home_page_config.ts'
import { AlbumConfigEntity } from '#common/records/media/album_layout_settings.ts'
import { SecondaryConfig } from '#common/records/preferences/calendar_and_editor_preferences.ts'
import { FunctionButtonConfig, RichTextButtonConfig } from '#common/records/preferences/edit_button_config.ts'
import { DiaryConfig } from '#common/records/preferences/general_preferences.ts'
import { ProConfig } from '#common/records/preferences/lock_and_mood_config.ts'
import { ShareConfig } from '#common/records/preferences/share_config.ts'
import type { RecordFunctions } from '#common/records/record.ts'
import { RandomReviewConfigEntity } from '#common/records/review/random_review_config.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { WebDAVInfo } from '#common/records/sync/web_dav_info.ts'
import { TagsDrawerVisibility } from '#common/records/tags/expanded_tag_sections.ts'
import { CustomThemeConfig } from '#common/records/themes/chosen_themes.ts'
import { FontPreference } from '#common/records/themes/font_preference.ts'
import { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import { WidgetConfig } from '#common/records/widgets/widget_config.ts'

/** Settings that are records with several fields. Each is stored as JSON under its key. */
const records = {
  diary_preference: DiaryConfig,
  pro_preference: ProConfig,
  secondary_config: SecondaryConfig,
  pin_diary: PinDiaries,
  home_page_config: HomePageConfig,
  sync_preference: SyncPreference,
  user: DiaryUser,
  web_dav: WebDAVInfo,
  theme_config: CustomThemeConfig,
  font_preference: FontPreference,
  homeBackgroundConfig: HomeBackgroundConfig,
  function_button_order_v2: FunctionButtonConfig,
  rich_text_button_order_v2: RichTextButtonConfig,
  kTagsDrawerInfoPreference: TagsDrawerVisibility,
  album_config: AlbumConfigEntity,
  share_preference: ShareConfig,
  widget_config: WidgetConfig,
  RandomReviewConfigEntity,
}

export type SettingRecordKey = keyof typeof records
export type SettingRecord<Key extends SettingRecordKey> = ReturnType<(typeof records)[Key]['of']>

export const settingRecordKeys = Object.keys(records) as readonly SettingRecordKey[]

/** Keys of the settings that can contain a token, a password or a passcode. */
export const recordKeysWithSecrets: readonly SettingRecordKey[] = [
  'sync_preference',
  'user',
  'web_dav',
  'pro_preference',
]

export const isSettingRecordKey = (key: string): key is SettingRecordKey => Object.hasOwn(records, key)

/** Returns the functions of the record type that is stored under a setting's key. */
export const settingRecordAt = <Key extends SettingRecordKey>(key: Key) =>
  records[key] as unknown as RecordFunctions<SettingRecord<Key>, Partial<SettingRecord<Key>>>

/**
 * Character that replaces each token and password in the settings that the page receives. When the page writes it back, the
 * stored secret stays unchanged. Nobody can type this character.
 */
export const secretPlaceholder = '\u0000'
