// Turns one HEIC picture into a JPEG, in a thread of its own: a large one takes seconds. Written in plain JavaScript,
// because a thread starts from the file as it lies here.
import { readFile } from 'node:fs/promises'
import decode from 'heic-decode'
import sharp from 'sharp'
import { serveThread } from '#core/jobs/serve_thread.js'

const orientation = 0x0112

serveThread((/** @type {{ path: string, isGlimpse: boolean }} */ { path, isGlimpse }) =>
  isGlimpse ? glimpseOf(path) : jpegOf(path),
)

/**
 * The small picture that most phones put beside the large one, or nothing.
 * @param {string} path
 */
async function glimpseOf(path) {
  const buffer = await readFile(path)
  const mark = buffer.subarray(0, 1 << 16).indexOf('thmb')
  if (mark < 0) return null
  // Without the mark it is one of the photo's pictures, and the decoder gives it out.
  buffer.write('free', mark, 'latin1')
  const pictures = await decode.all({ buffer })
  try {
    const [smallest] = [...pictures].sort((a, b) => a.width - b.width)
    if (!smallest) return null
    const { width, height, data } = await smallest.decode()
    return await sharp(data, { raw: { width, height, channels: 4 } })
      .removeAlpha()
      .jpeg()
      .toBuffer()
  } finally {
    pictures.dispose()
  }
}

/** @param {string} path */
async function jpegOf(path) {
  const buffer = await readFile(path)
  const { exif, icc } = await sharp(buffer).metadata()
  const { width, height, data } = await decode({ buffer })
  const jpeg = await sharp(data, { raw: { width, height, channels: 4 } })
    .removeAlpha()
    .jpeg({ quality: 92 })
    .toBuffer()
  // The photo's time, place and colours stand in segments before the picture.
  const segments = [
    exif && segment(0xe1, Buffer.concat([Buffer.from('Exif\0\0', 'latin1'), upright(exif)])),
    icc && segment(0xe2, Buffer.concat([Buffer.from('ICC_PROFILE\0\x01\x01', 'latin1'), icc])),
  ].filter((found) => found !== undefined)
  return Buffer.concat([jpeg.subarray(0, 2), ...segments, jpeg.subarray(2)])
}

/**
 * @param {number} marker
 * @param {Buffer} content
 */
function segment(marker, content) {
  const length = content.length + 2
  // What is longer has no room in one segment: a preview in the Exif data, or the profile of a printer.
  if (length > 0xffff) return Buffer.alloc(0)
  return Buffer.concat([Buffer.from([0xff, marker, length >> 8, length & 0xff]), content])
}

/**
 * Exif data that say of the picture what is true of the upright one.
 * @param {Buffer} exif
 */
function upright(exif) {
  const tiff = exif.toString('latin1', 0, 4) === 'Exif' ? exif.subarray(6) : exif
  const isLittle = tiff.toString('latin1', 0, 2) === 'II'
  const read16 = (/** @type {number} */ at) => (isLittle ? tiff.readUInt16LE(at) : tiff.readUInt16BE(at))
  try {
    const start = isLittle ? tiff.readUInt32LE(4) : tiff.readUInt32BE(4)
    for (let entry = start + 2; entry < start + 2 + read16(start) * 12; entry += 12) {
      if (read16(entry) !== orientation) continue
      if (isLittle) tiff.writeUInt16LE(1, entry + 8)
      else tiff.writeUInt16BE(1, entry + 8)
    }
    return tiff
  } catch {
    // They break off, and are no loss.
    return Buffer.alloc(0)
  }
}
