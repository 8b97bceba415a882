import sharp from 'sharp'

/** Returns a photo in one colour. All photos have the same file name, as after a camera has reset its counter. */
export async function createSolidColourPhoto(background = '#57a', { width = 300, height = 200 } = {}) {
  const picture = sharp({ create: { width, height, channels: 3, background } })
  return { name: 'IMG_0001.jpg', mimeType: 'image/jpeg', buffer: await picture.jpeg().toBuffer() }
}
