const thumbnails = new WeakMap<HTMLImageElement, ImageBitmap>()

/**
 * Decodes the photos of an element again, small and in the background. The browser's own decoded pictures aren't available to a
 * canvas: drawing a photo would decode it again and block the page.
 */
export async function decodeThumbnails(element: Element): Promise<void> {
  const read = async (image: HTMLImageElement) => {
    // Reads the file, because an image element would be decoded at once, which blocks the page.
    const file = await (await fetch(image.currentSrc)).blob()
    thumbnails.set(image, await createImageBitmap(file, { resizeWidth: 96, resizeQuality: 'low' }))
  }
  await Promise.allSettled(Array.from(element.querySelectorAll('img'), read))
}

export function thumbnailOf(image: HTMLImageElement) {
  const thumbnail = thumbnails.get(image)
  if (thumbnail) return { source: thumbnail, width: thumbnail.width, height: thumbnail.height }
  return { source: image, width: image.naturalWidth, height: image.naturalHeight }
}
