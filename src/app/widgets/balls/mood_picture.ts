/** Of the picture's half side, so that a round mood just touches its neighbours. */
const beyond = 1.17

/** How large a mood is drawn, in the picture of one: as wide as it is high. */
export const sideOf = (radius: number): number => 2 * beyond * radius

/**
 * A mood as it is drawn sixty times a second: once decoded, at the size of the screen's own pixels. `address` is that of
 * a picture; an emoji has none.
 */
export async function drawMood(
  mood: string,
  address: string | undefined,
  radius: number,
  ratio: number,
): Promise<HTMLCanvasElement> {
  const canvas = document.createElement('canvas')
  const side = Math.ceil(sideOf(radius) * ratio)
  canvas.width = canvas.height = side
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D
  pen.imageSmoothingQuality = 'high'
  if (address) {
    const picture = new Image()
    picture.src = address
    // A ball whose picture is missing is a plain one.
    const isThere = await picture.decode().then(
      () => true,
      () => false,
    )
    if (isThere) {
      pen.drawImage(picture, 0, 0, side, side)
      return canvas
    }
  }
  pen.translate(side / 2, side / 2)
  pen.fillStyle = 'rgb(255 94 3 / 0.16)'
  pen.arc(0, 0, side / 2 / beyond, 0, 7)
  pen.fill()
  if (address) return canvas
  pen.fillStyle = '#000'
  pen.font = `${side * 0.5}px sans-serif`
  pen.textAlign = 'center'
  // The middle of its ink: emoji stand at another height in every font.
  const { actualBoundingBoxAscent: above, actualBoundingBoxDescent: below } = pen.measureText(mood)
  pen.fillText(mood, 0, (above - below) / 2)
  return canvas
}
