import { ColorExt } from '#common/colour/color_ext.ts'
import { argb, boolean, real } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { S } from '#common/texts/s.ts'

/** What shared images show besides the entries themselves. */
const fields = record('ShareConfig', {
  showAvatar: boolean().default(true),
  showNickname: boolean().default(true),
  showSlogan: boolean().default(true),
  useGradient: boolean().default(false),
  /** Whether photos are shown whole, one below the other. */
  expandImage: boolean().default(false),
  showAppInfo: boolean().default(true),
  showComment: boolean().default(true),
  showQrCode: boolean().default(true), // unused, keeps what an older app version has stored
  showTags: boolean().default(true),
  /** Whether blurred entries are included when several entries are shared. */
  showBlurDiary: boolean().default(false),
  gradientColor: argb().default(0xffff5e03),
  /** Opacity of a card on the gradient, from 0 to 1. */
  cardAlpha: real().default(0.25),
})

export type ShareConfig = ReturnType<typeof fields.of>

/** Lightness and saturation of the gradient, whatever its colour. Dark text is readable on it. */
const paleness = 0.85

export const ShareConfig = {
  ...fields,

  /** Returns a pale form of the chosen colour, and its neighbour on the colour wheel. */
  gradientColors({ gradientColor }: Pick<ShareConfig, 'gradientColor'>): readonly [string, string] {
    const first = ColorExt.withSaturation(ColorExt.withLightness(gradientColor, paleness), paleness)
    return [ColorExt.toCss(first), ColorExt.toCss(ColorExt.toNearColor(first))]
  },

  /** Whether the nickname is shown beside the avatar. Without an avatar it is in the last line of the image. */
  showsNameAbove: ({ showNickname, showAvatar }: ShareConfig): boolean => showNickname && showAvatar,

  hasHeader: ({ showAvatar, showSlogan }: ShareConfig): boolean => showAvatar || showSlogan,

  /**
   * Returns the line below a shared image that says where it comes from. Empty if neither the app's name nor the nickname
   * belongs there.
   */
  lastLine(config: ShareConfig, nickname: string, more = ''): string {
    const name = config.showNickname && !config.showAvatar ? nickname : ''
    const sources = [config.showAppInfo ? S.appName : '', name].filter(Boolean)
    return sources.length > 0 ? `${S.viaLabel} ${[...sources, more].filter(Boolean).join('·')}` : ''
  },
}
