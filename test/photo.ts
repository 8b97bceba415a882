import sharp from 'sharp'

/** A photo of one colour, to be picked. A camera that begins anew has the same names again. */
export async function photo(background = '#57a', { width = 300, height = 200 } = {}) {
  const picture = sharp({ create: { width, height, channels: 3, background } })
  return { name: 'IMG_0001.jpg', mimeType: 'image/jpeg', buffer: await picture.jpeg().toBuffer() }
}
