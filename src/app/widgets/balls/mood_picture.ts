/** Width of a mood's picture divided by the diameter of its ball. With this ratio the round faces touch when their balls do. */
const pictureScale = 1.17

/** Returns the width and height at which a mood's picture is drawn for a ball of this radius. */
export const pictureSize = (radius: number): number => 2 * pictureScale * radius

/**
 * Draws the picture of a mood once, at the resolution of the screen, so that it can be copied 60 times a second. `url` is
 * undefined for an emoji, which is drawn as text.
 */
export async function drawMood(
  mood: string,
  url: string | undefined,
  radius: number,
  ratio: number,
): Promise<HTMLCanvasElement> {
  const canvas = document.createElement('canvas')
  const side = Math.ceil(pictureSize(radius) * ratio)
  canvas.width = canvas.height = side
  const context = canvas.getContext('2d') as CanvasRenderingContext2D
  context.imageSmoothingQuality = 'high'
  if (url) {
    const picture = new Image()
    picture.src = url
    // If the picture of a mood is missing, its ball is drawn without a face.
    const isLoaded = await picture.decode().then(
      () => true,
      () => false,
    )
    if (isLoaded) {
      context.drawImage(picture, 0, 0, side, side)
      return canvas
    }
  }
  context.translate(side / 2, side / 2)
  context.fillStyle = 'rgb(255 94 3 / 0.16)'
  context.arc(0, 0, side / 2 / pictureScale, 0, 7)
  context.fill()
  if (url) return canvas
  context.fillStyle = '#000'
  context.font = `${side * 0.5}px sans-serif`
  context.textAlign = 'center'
  // Centres the visible part of the emoji, because its height above the baseline differs between fonts.
  const { actualBoundingBoxAscent: above, actualBoundingBoxDescent: below } = context.measureText(mood)
  context.fillText(mood, 0, (above - below) / 2)
  return canvas
}
