import { clamp } from '#common/numbers/clamp.ts'
/** Ways in which an image can fill its box: the values of CSS's `object-fit`, and "fit-width" and "fit-height". */
export const boxFits = ['fill', 'contain', 'cover', 'fit-width', 'fit-height', 'none', 'scale-down'] as const
export type BoxFit = (typeof boxFits)[number]

/**
 * Part of an image that stays visible when the image is cropped. `x` goes from -1 (left) to 1 (right), `y` from -1 (top) to 1
 * (bottom).
 */
export interface Alignment {
  readonly x: number
  readonly y: number
}

/** Style in which an entry's text shows an image. */
export interface QuillImageStyle {
  readonly fit: BoxFit
  /** Aspect ratio in which the image is shown: width divided by height. -1 keeps the image's own ratio. */
  readonly ratio: number
  readonly alignment: Alignment
  readonly showBorder: boolean
}

const centre: Alignment = { x: 0, y: 0 }

/** Style of an image in an entry as long as the user hasn't changed it. */
export const defaultImageStyle: QuillImageStyle = {
  fit: 'cover',
  ratio: -1,
  alignment: centre,
  showBorder: false,
}

const horizontal: Readonly<Record<string, number>> = { left: -1, center: 0, right: 1 }
const vertical: Readonly<Record<string, number>> = { top: -1, center: 0, bottom: 1 }

/**
 * Reads and writes the CSS text in which entries store the style of an image, such as "width: 100%; object-fit: cover; ". Other
 * app versions read this text too.
 */
export const ImageEmbedHelper = {
  /** Reads the style of an image from its CSS text. Never fails: values that can't be read are ignored. */
  parseImageStyle(text: string): QuillImageStyle {
    const style = declarationsOf(text)
    const fit = boxFits.find((known) => known === style.get('object-fit')) ?? 'contain'
    const ratio = numberOf(style.get('aspect-ratio') ?? '') ?? -1
    const [x, y, ...rest] = (style.get('object-position') ?? '').split(' ')
    const isPair = x !== undefined && y !== undefined && rest.length === 0
    const border = (style.get('border') ?? '').toLowerCase()
    return {
      fit,
      ratio,
      alignment: isPair ? { x: parsePosition(x, horizontal), y: parsePosition(y, vertical) } : centre,
      showBorder: border !== '' && border !== 'none',
    }
  },

  /** Returns the CSS text `base` with the given style of an image in it. All other CSS in `base` stays in its place. */
  replaceImageStyle(base: string, { fit, ratio, alignment, showBorder }: QuillImageStyle): string {
    const style = declarationsOf(base)
    const put = (key: string, value: string | false) => (value ? style.set(key, value) : style.delete(key))
    put('width', '100%')
    put('object-fit', fit)
    put('aspect-ratio', ratio > 0 && (Number.isInteger(ratio) ? ratio.toFixed(1) : String(ratio)))
    put('object-position', ImageEmbedHelper.positionOf(alignment))
    put('border', showBorder && '1px solid #ccc')
    return [...style].map(([key, value]) => `${key}: ${value}; `).join('')
  },

  /** Returns the value of CSS's `object-position` for an alignment. */
  positionOf: ({ x, y }: Alignment): string => `${percent(x)} ${percent(y)}`,
}

const percent = (place: number) => `${Math.round(((place + 1) / 2) * 100)}%`

function declarationsOf(text: string): Map<string, string> {
  const pairs = text.split(';').flatMap((part) => {
    const colon = part.indexOf(':')
    return colon < 0 ? [] : [[part.slice(0, colon).trim(), part.slice(colon + 1).trim()] as const]
  })
  return new Map(pairs)
}

function parsePosition(value: string, keywords: Readonly<Record<string, number>>): number {
  if (Object.hasOwn(keywords, value)) return keywords[value] ?? 0
  const percentage = value.endsWith('%') ? numberOf(value.slice(0, -1)) : undefined
  return percentage === undefined ? 0 : clamp(percentage / 50 - 1, -1, 1)
}

function numberOf(text: string): number | undefined {
  return /^\s*[+-]?(\d+(\.\d*)?|\.\d+)(e[+-]?\d+)?\s*$/i.test(text) ? Number(text) : undefined
}
