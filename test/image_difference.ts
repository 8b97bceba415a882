import type { Page } from 'playwright-core'

/** Returns how different two pictures are, from 0 to 1. Their sizes may differ. */
export function imageDifference(page: Page, one: Buffer, other: Buffer): Promise<number> {
  const urls = [one, other].map((picture) => `data:image/png;base64,${picture.toString('base64')}`)
  return page.evaluate(async (addresses) => {
    const [a = [], b = []] = await Promise.all(addresses.map(pixelsOf))
    const sum = a.reduce((total, point, index) => total + Math.abs(point - (b[index] ?? 0)), 0)
    return sum / a.length / 255

    async function pixelsOf(address: string): Promise<number[]> {
      const image = new Image()
      image.src = address
      await image.decode()
      const canvas = new OffscreenCanvas(400, 400)
      const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
      context.drawImage(image, 0, 0, 400, 400)
      return [...context.getImageData(0, 0, 400, 400).data]
    }
  }, urls)
}
