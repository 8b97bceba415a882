const staticStyles = `*, ::before, ::after { animation: none !important; transition: none !important;
  content-visibility: visible !important; scroll-snap-align: none !important }`

/**
 * Returns the page's CSS rules as they were written, with the font files that the letters in `markup` need. `cssText` wouldn't
 * do: it loses a `font` that contains a variable. For each font file there is a "proof": a letter that only this file draws.
 */
export async function collectStyles(markup: string, ownFonts: Record<string, string>) {
  const letters = [...new Set(markup.replace(/data:[^"]*/g, ''))].join('')
  const proofs: string[] = []
  const addProof = (family: string, weight: string, letter: string) =>
    proofs.push(
      `style="font: ${weight} 6px ${family.replace(/"/g, "'")}; fill: #000">&#${letter.codePointAt(0)};`,
    )
  const sheets = [...document.styleSheets].map(async ({ href, ownerNode }) => {
    const text = href ? await (await fetch(href)).text() : (ownerNode?.textContent ?? '')
    const rules = text
      .replace(/@media([^{]+)\{/g, (_, when) => `@media ${matchMedia(when).matches ? 'all' : 'not all'} {`)
      .replace(/@font-face\s*\{[^}]*\}/g, (face) => {
        const of = (name: string) => new RegExp(`${name}:\\s*([^;}]*)`).exec(face)?.[1]?.trim() ?? ''
        const letter = firstVisibleLetter(of('unicode-range'), letters)
        const weight = of('font-weight').includes(' ') ? '400' : of('font-weight') || '400'
        if (!letter || !document.fonts.check(`${weight} 1em ${of('font-family')}`, letter)) return ''
        addProof(of('font-family'), weight, letter)
        return face.replace(/font-display:[^;}]*/, 'font-display: block')
      })
    return inlineFiles(rules, href ?? document.baseURI)
  })
  const ownRules = Object.entries(ownFonts).map(async ([family, address]) => {
    addProof(`"${family}"`, '400', 'a')
    return `@font-face { font-family: "${family}"; font-display: block; src: url("${await fetchAsDataUrl(address)}") }`
  })
  return { rules: [...(await Promise.all([...sheets, ...ownRules])), staticStyles].join('\n'), proofs }
}

/** Returns the first visible letter that a font file contains. */
function firstVisibleLetter(unicodeRange: string, letters: string): string | undefined {
  const points = unicodeRange
    .replace(/U\+([\da-f]+)/gi, '\\u{$1}')
    .replace(/-([\da-f]+)/gi, '-\\u{$1}')
    .replace(/[,\s]/g, '')
  return new RegExp(`(?=[\\p{L}\\p{N}\\p{P}\\p{S}])${points ? `[${points}]` : '.'}`, 'u').exec(letters)?.[0]
}

async function inlineFiles(rules: string, base: string): Promise<string> {
  const address = /url\(\s*["']?(?!data:|#|["'])([^"')]+)["']?\s*\)/g
  const urls = [...new Set([...rules.matchAll(address)].map((match) => match[1] as string))]
  const files = new Map(
    await Promise.all(
      urls.map(async (name) => [name, await fetchAsDataUrl(new URL(name, base).href)] as const),
    ),
  )
  return rules.replace(address, (_, name) => `url("${files.get(name)}")`)
}

export async function fetchAsDataUrl(address: string): Promise<string> {
  const file = await (await fetch(address)).blob()
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}
