import { boolean, integer, secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

export const defaultMoodEmojis =
  '😃,😍,😒,😳,😁,😘,😉,😠,😞,😥,😭,😝,😡,😣,😔,😄,😷,😚,😓,😂,😊,😢,😜,😨,😰,😲,😏,😱,😪,😖,😌,👿,👻,🎅,👧,👦,👩,👨,🐶,🐱,👍,👎,👊,✊,✌,💪,👏,👈,👆,👉,👇,👌'

/** Settings of the app lock, and the user's own lists of moods and places. */
export const ProConfig = record('ProConfig', {
  /**
   * Method by which the device itself can unlock the app, such as a fingerprint: the `type` of an `AppLock`, or 0 if there is
   * none.
   */
  appLockType: integer().default(0),
  lockOnBackground: boolean().default(true),
  /** Whether the lock screen asks for the device's own unlocking, such as a fingerprint, at once and without a tap. */
  autoUnlock: boolean().default(true),
  /**
   * Passcode of the app lock in the form in which `ScreenLockHelper` stores it, or an empty string. The page only learns
   * whether there is a passcode.
   */
  screenLock: secret().default(''),
  /** The user's own moods, separated by commas. */
  emojis: text().default(defaultMoodEmojis),
  /** The user's own places, separated by commas. */
  locations: text().default(''),
  showAvatar: boolean().default(true),
  showNickname: boolean().default(true),
  showSign: boolean().default(true),
  showPoweredBy: boolean().default(true), // unused, keeps what an older app version has stored
})

export type ProConfig = ReturnType<typeof ProConfig.of>

export const ProConfigMapper = {
  hasAppLock: ({ screenLock, appLockType }: ProConfig): boolean => screenLock !== '' || appLockType !== 0,

  showLockWhenBackground: (config: ProConfig): boolean =>
    config.lockOnBackground && ProConfigMapper.hasAppLock(config),
}
