const small = new WeakMap<HTMLImageElement, ImageBitmap>()

/**
 * Decodes the photographs of an element once more, small and beside the page. The browser keeps what it shows where a
 * canvas can't reach it, so to draw one would decode it anew while everything waits.
 */
export async function decodeThumbnails(element: Element): Promise<void> {
  const read = async (image: HTMLImageElement) => {
    // From the file and not from the element: that one would be decoded at once, in front of the page.
    const file = await (await fetch(image.currentSrc)).blob()
    small.set(image, await createImageBitmap(file, { resizeWidth: 96, resizeQuality: 'low' }))
  }
  await Promise.allSettled(Array.from(element.querySelectorAll('img'), read))
}

export function thumbnailOf(image: HTMLImageElement) {
  const drawn = small.get(image)
  if (drawn) return { drawn, wide: drawn.width, high: drawn.height }
  return { drawn: image, wide: image.naturalWidth, high: image.naturalHeight }
}
