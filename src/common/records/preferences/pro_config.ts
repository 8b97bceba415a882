import { boolean, integer, secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

export const defaultEmojis =
  '😃,😍,😒,😳,😁,😘,😉,😠,😞,😥,😭,😝,😡,😣,😔,😄,😷,😚,😓,😂,😊,😢,😜,😨,😰,😲,😏,😱,😪,😖,😌,👿,👻,🎅,👧,👦,👩,👨,🐶,🐱,👍,👎,👊,✊,✌,💪,👏,👈,👆,👉,👇,👌'

/** The lock, and the person's own lists of moods and places. */
export const ProConfig = record('ProConfig', {
  /** How the device itself opens the lock: the `type` of an `AppLock`, 0 for not at all. */
  appLockType: integer().default(0),
  lockOnBackground: boolean().default(true),
  /** The device asks at once, without a tap. */
  autoUnlock: boolean().default(true),
  /** A passcode's record, as `ScreenLockHelper` makes it, or the empty text. The page learns only whether there is one. */
  screenLock: secret().default(''),
  /** With commas between them, as the places. */
  emojis: text().default(defaultEmojis),
  locations: text().default(''),
  showAvatar: boolean().default(true),
  showNickname: boolean().default(true),
  showSign: boolean().default(true),
  showPoweredBy: boolean().default(true), // kept as an earlier version left it
})

export type ProConfig = ReturnType<typeof ProConfig.of>

export const ProConfigMapper = {
  hasAppLock: ({ screenLock, appLockType }: ProConfig): boolean => screenLock !== '' || appLockType !== 0,

  showLockWhenBackground: (config: ProConfig): boolean =>
    config.lockOnBackground && ProConfigMapper.hasAppLock(config),
}
