import { clamp } from '#common/numbers/clamp.ts'
/** How an image fills its box: the values of CSS's `object-fit`, and "fit-width" and "fit-height". */
export const boxFits = ['fill', 'contain', 'cover', 'fit-width', 'fit-height', 'none', 'scale-down'] as const
export type BoxFit = (typeof boxFits)[number]

/** Which part of an image is visible, from -1 (left, top) to 1 (right, bottom). */
export interface Alignment {
  readonly x: number
  readonly y: number
}

/** How an entry's text shows an image. */
export interface QuillImageStyle {
  readonly fit: BoxFit
  /** Width divided by height; -1 keeps the ratio of the image. */
  readonly ratio: number
  readonly alignment: Alignment
  readonly showBorder: boolean
}

const centre: Alignment = { x: 0, y: 0 }

/** Style of an image that the user hasn't changed. */
export const defaultImageStyle: QuillImageStyle = {
  fit: 'cover',
  ratio: -1,
  alignment: centre,
  showBorder: false,
}

const horizontal: Readonly<Record<string, number>> = { left: -1, center: 0, right: 1 }
const vertical: Readonly<Record<string, number>> = { top: -1, center: 0, bottom: 1 }

/** Reads and writes the style of images, such as "width: 100%; object-fit: cover; ". Other app versions read it too. */
export const ImageEmbedHelper = {
  /** Never fails. Values that can't be read are ignored. */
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

  /** Returns a style text with these values. Everything else in it stays in its place. */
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

  /** Returns the value for CSS's `object-position`. */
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
