import { Contrast, Hct, lstarFromArgb } from '@material/material-color-utilities'
import { ColorExt } from '#common/colour/color_ext.ts'

/** What words need on their paper, and what marks get by with. */
const readableFrom = 4.5
const visibleFrom = 3
/** What we aim at: whole bytes take a little away. */
const aim = 4.6

const tones = Array.from({ length: 101 }, (_, tone) => tone)

/** 0 is black, 100 is white. */
export const toneOf = (argb: number): number => lstarFromArgb(argb)

/** The opaque colour that one sees where a translucent one lies on a paper. */
export function blendOver(argb: number, paper: number): number {
  const share = (argb >>> 24) / 255
  const mix = (shift: number) =>
    Math.round(((argb >>> shift) & 0xff) * share + ((paper >>> shift) & 0xff) * (1 - share)) << shift
  return (0xff000000 | mix(16) | mix(8) | mix(0)) >>> 0
}

export function contrastOf(ink: number, paper: number): number {
  return Contrast.ratioOfTones(toneOf(blendOver(ink, paper)), toneOf(paper))
}

/** The ink itself, or where it can't be read on all of the papers, the nearest tone of its colour that can. */
export function ensureReadable(ink: number, ...papers: readonly number[]): number {
  if (papers.every((paper) => contrastOf(ink, paper) >= readableFrom)) return ink
  const { hue, chroma, tone: own } = Hct.fromInt(ink)
  // On a light and a dark paper at once no tone may be enough. Then it is the best that there is.
  const paperTones = papers.map(toneOf)
  const legibility = (tone: number) =>
    Math.min(aim, ...paperTones.map((paper) => Contrast.ratioOfTones(tone, paper)))
  const nearest = tones.toSorted((a, b) => Math.abs(a - own) - Math.abs(b - own))
  const best = nearest.reduce((best, tone) => (legibility(tone) > legibility(best) ? tone : best))
  return Hct.from(hue, chroma, best).toInt() >>> 0
}

/** The same for marks, and for the few strong words on a button: they keep their ink for longer. */
export const visible = (ink: number, paper: number): number =>
  contrastOf(ink, paper) >= visibleFrom ? ink : ensureReadable(ink, paper)

/** The share of an ink, in percent and from the given one on, with which words can still be read on its paper. */
export function minReadableOpacity(share: number, ink: number, paper: number): number {
  let percent = share
  while (percent < 100 && contrastOf(ColorExt.withOpacity(ink, percent / 100), paper) < aim) percent++
  return percent
}
