import { toHsl } from '#common/colour/color_ext.ts'
import { S } from '#common/texts/s.ts'

/** Names of hues: each pair has the upper limit in degrees on the colour wheel, and the key of the name. */
const hues = [
  [12, 'colorRed'],
  [40, 'colorOrange'],
  [68, 'colorYellow'],
  [165, 'colorGreen'],
  [192, 'colorCyan'],
  [258, 'colorBlue'],
  [300, 'colorPurple'],
  [345, 'colorPink'],
  [361, 'colorRed'],
] as const

/** Returns a colour's name for screen readers, for example "dark green". */
export function colorName(argb: number): string {
  const { hue, saturation, lightness } = toHsl(argb)
  if (lightness < 0.08) return S.colorBlack
  if (lightness > 0.96) return S.colorWhite
  const isBrown = hue >= 12 && hue < 40 && lightness < 0.4
  const key = saturation < 0.12 ? 'colorGrey' : (hues.find(([end]) => hue < end)?.[1] ?? 'colorRed')
  const name = S[isBrown && key !== 'colorGrey' ? 'colorBrown' : key]
  if (lightness < 0.3) return S.colorDark(name.toLowerCase())
  return lightness > 0.72 ? S.colorLight(name.toLowerCase()) : name
}
