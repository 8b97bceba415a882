import type { CaptionMeasure } from './masonry_layout.ts'

/** Space in points to the left and right of a caption, both sides together. */
const padding = 20
/** Minimum width of a character in points. With it, a long caption is known to need two lines without measuring it. */
const minCharacterWidth = 2.5

/** Measures captions on a canvas with the font of `element`, which is faster than a layout by the browser. */
export function createCaptionMeasure(
  element: HTMLElement,
  column: number,
  textScale: number,
): CaptionMeasure {
  const context = document.createElement('canvas').getContext('2d') as CanvasRenderingContext2D
  context.font = getComputedStyle(element).font
  const lineCounts = new Map<string, number>()
  const textWidth = column - padding
  const linesOf = (words: string) => {
    if (words === '') return 0
    return words.length * minCharacterWidth * textScale > textWidth ||
      context.measureText(words).width > textWidth
      ? 2
      : 1
  }
  return {
    linesOf({ owner: { words } }) {
      const lines = lineCounts.get(words) ?? linesOf(words)
      lineCounts.set(words, lines)
      return lines
    },
    // The height of a caption is the sum of its top padding, text, gap, time and bottom padding.
    heightOf: (lines) => 8 + lines * 22 * textScale + (lines > 0 ? 2 : 0) + 16 * textScale + 9,
  }
}
