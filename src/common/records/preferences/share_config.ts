import { ColorExt } from '#common/colour/color_ext.ts'
import { argb, boolean, real } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { S } from '#common/texts/s.ts'

/** Settings for images of entries that the user shares: what they show besides the entries, and their background. */
const fields = record('ShareConfig', {
  showAvatar: boolean().default(true),
  showNickname: boolean().default(true),
  showSlogan: boolean().default(true),
  useGradient: boolean().default(false),
  /** Whether a shared image shows an entry's photos whole, one below the other. */
  expandImage: boolean().default(false),
  showAppInfo: boolean().default(true),
  showComment: boolean().default(true),
  showQrCode: boolean().default(true), // unused, keeps what an older app version has stored
  showTags: boolean().default(true),
  /** Whether blurred entries are included when several entries are shared as an image. */
  showBlurDiary: boolean().default(false),
  gradientColor: argb().default(0xffff5e03),
  /** Opacity of an entry's card on a shared image with a gradient, from 0 to 1. */
  cardAlpha: real().default(0.25),
})

export type ShareConfig = ReturnType<typeof fields.of>

/**
 * Lightness and saturation of the gradient behind shared entries, from 0 to 1. They are the same for every colour, so that dark
 * text is always readable.
 */
const paleness = 0.85

export const ShareConfig = {
  ...fields,

  /**
   * Returns the two CSS colours of the gradient behind shared entries: a pale form of the colour that the user has chosen, and
   * its neighbour on the colour wheel.
   */
  gradientColors({ gradientColor }: Pick<ShareConfig, 'gradientColor'>): readonly [string, string] {
    const first = ColorExt.withSaturation(ColorExt.withLightness(gradientColor, paleness), paleness)
    return [ColorExt.toCss(first), ColorExt.toCss(ColorExt.toNearColor(first))]
  },

  /**
   * Whether a shared image shows the nickname beside the avatar. Without an avatar, the nickname is in the last line of the
   * image.
   */
  showsNameAbove: ({ showNickname, showAvatar }: ShareConfig): boolean => showNickname && showAvatar,

  hasHeader: ({ showAvatar, showSlogan }: ShareConfig): boolean => showAvatar || showSlogan,

  /**
   * Returns the last line of a shared image, which says where the image comes from. The line is empty if it should name neither
   * the app nor the user.
   */
  lastLine(config: ShareConfig, nickname: string, more = ''): string {
    const name = config.showNickname && !config.showAvatar ? nickname : ''
    const sources = [config.showAppInfo ? S.appName : '', name].filter(Boolean)
    return sources.length > 0 ? `${S.viaLabel} ${[...sources, more].filter(Boolean).join('·')}` : ''
  },
}
