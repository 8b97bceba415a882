import type { CaptionMeasure } from './masonry_layout.ts'

/** What stands to both sides of the words. */
const padding = 20
/** No letter is so narrow that more of them fit into one line. */
const narrowest = 2.5

/** Measures with the letters of an element, without drawing anything. */
export function createCaptionMeasure(element: HTMLElement, column: number, letter: number): CaptionMeasure {
  const context = document.createElement('canvas').getContext('2d') as CanvasRenderingContext2D
  context.font = getComputedStyle(element).font
  const known = new Map<string, number>()
  const room = column - padding
  const linesOf = (words: string) => {
    if (words === '') return 0
    return words.length * narrowest * letter > room || context.measureText(words).width > room ? 2 : 1
  }
  return {
    linesOf({ owner: { words } }) {
      const lines = known.get(words) ?? linesOf(words)
      known.set(words, lines)
      return lines
    },
    // Above, the words, a space, the time, below.
    heightOf: (lines) => 8 + lines * 22 * letter + (lines > 0 ? 2 : 0) + 16 * letter + 9,
  }
}
