import { createContext, destroyContext, domToBlob } from 'modern-screenshot'

/** What a canvas still draws; beyond it a browser answers with an empty picture instead of an error. */
const longestSide = 32_767
const largestArea = 16_384 ** 2

/** A PNG of a part of the page as it is seen, sharp enough for any screen that it is sent to. */
export async function pictureOf(view: HTMLElement): Promise<Blob> {
  const { offsetWidth: width, offsetHeight: height } = view
  if (width === 0 || height === 0) throw new Error('There is nothing to draw')
  const context = await createContext(view, {
    width,
    height,
    scale: pixelRatio(width, height, window.devicePixelRatio),
    // A preview may stand on the page smaller than it is.
    style: { transform: 'none' },
    features: { restoreScrollPosition: true },
    onCloneNode: async () => {
      context.font = { cssText: `${await fontFaces(context.fontFamilies)} * { scrollbar-width: none }` }
    },
  })
  try {
    return await domToBlob(context)
  } finally {
    destroyContext(context)
  }
}

export function pixelRatio(width: number, height: number, ofDevice: number): number {
  return Math.min(
    Math.max(3, ofDevice),
    longestSide / Math.max(width, height),
    Math.sqrt(largestArea / (width * height)),
  )
}

/** The font files for these letters, each as a rule that carries its file: a picture can load nothing. */
async function fontFaces(lettersByFamily: ReadonlyMap<string, ReadonlySet<string>>): Promise<string> {
  const needed: Promise<string>[] = []
  for (const sheet of document.styleSheets) {
    for (const rule of sheet.cssRules) {
      if (!(rule instanceof CSSFontFaceRule)) continue
      const family = rule.style.getPropertyValue('font-family').replace(/["']/g, '').toLowerCase()
      const letters = lettersByFamily.get(family)
      if (letters && covers(rule.style.getPropertyValue('unicode-range'), [...letters].join(''))) {
        needed.push(withItsFile(rule, sheet.href ?? document.baseURI))
      }
    }
  }
  return (await Promise.all(needed)).join('\n')
}

/** Whether a font part for these code points, written as in CSS, has any of the letters. None stands for all. */
export function covers(unicodeRange: string, letters: string): boolean {
  if (unicodeRange === '') return true
  const points = unicodeRange
    .replace(/U\+([\da-f]+)/gi, '\\u{$1}')
    .replace(/-([\da-f]+)/gi, '-\\u{$1}')
    .replace(/[,\s]+/g, '')
  return new RegExp(`[${points}]`, 'u').test(letters)
}

async function withItsFile(rule: CSSFontFaceRule, base: string): Promise<string> {
  const address = /url\("(?!data:)([^"]+)"\)/.exec(rule.cssText)?.[1]
  if (address === undefined) return rule.cssText
  const file = await (await fetch(new URL(address, base))).blob()
  return rule.cssText.replace(address, await dataUrl(file))
}

function dataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}
