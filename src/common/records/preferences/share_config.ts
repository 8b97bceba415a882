import { ColorExt } from '#common/colour/color_ext.ts'
import { argb, boolean, real } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { S } from '#common/texts/s.ts'

/** What the pictures show that leave the diary, beside the entries themselves. */
const fields = record('ShareConfig', {
  showAvatar: boolean().default(true),
  showNickname: boolean().default(true),
  showSlogan: boolean().default(true),
  useGradient: boolean().default(false),
  /** Photographs are shown whole, one below the other. */
  expandImage: boolean().default(false),
  showAppInfo: boolean().default(true),
  showComment: boolean().default(true),
  showQrCode: boolean().default(true), // kept as an earlier version left it
  showTags: boolean().default(true),
  /** Blurred entries stay among several. */
  showBlurDiary: boolean().default(false),
  gradientColor: argb().default(0xffff5e03),
  /** Of a card on the gradient, from clear to solid. */
  cardAlpha: real().default(0.25),
})

export type ShareConfig = ReturnType<typeof fields.of>

/** As light and as strong is the gradient, whatever its colour: one reads dark words on it. */
const paleness = 0.85

export const ShareConfig = {
  ...fields,

  /** From the chosen colour to its neighbour on the colour wheel, both pale. */
  gradientColors({ gradientColor }: Pick<ShareConfig, 'gradientColor'>): readonly [string, string] {
    const first = ColorExt.withSaturation(ColorExt.withLightness(gradientColor, paleness), paleness)
    return [ColorExt.toCss(first), ColorExt.toCss(ColorExt.toNearColor(first))]
  },

  /** The nickname stands beside the avatar, and without one in the picture's last line. */
  showsNameAbove: ({ showNickname, showAvatar }: ShareConfig): boolean => showNickname && showAvatar,

  hasHeader: ({ showAvatar, showSlogan }: ShareConfig): boolean => showAvatar || showSlogan,

  /** Says below a picture where it comes from; empty when the person wants nothing there. */
  lastLine(config: ShareConfig, nickname: string, more = ''): string {
    const name = config.showNickname && !config.showAvatar ? nickname : ''
    const from = [config.showAppInfo ? S.appName : '', name].filter(Boolean)
    return from.length > 0 ? `${S.viaLabel} ${[...from, more].filter(Boolean).join('·')}` : ''
  },
}
