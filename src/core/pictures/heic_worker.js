// Converts HEIC pictures to JPEG in a worker thread, since a large one takes seconds. This is plain JavaScript because the
// thread runs the file directly.
import { readFile } from 'node:fs/promises'
import decode from 'heic-decode'
import sharp from 'sharp'
import { serveThread } from '#core/jobs/serve_thread.js'

const orientationTag = 0x0112

serveThread((/** @type {{ path: string, isPreview: boolean }} */ { path, isPreview }) =>
  isPreview ? extractPreview(path) : convertToJpeg(path),
)

/**
 * Returns the preview that most phones store in a HEIC photo, as a JPEG. Returns null if there is none.
 * @param {string} path
 */
async function extractPreview(path) {
  const buffer = await readFile(path)
  const markPosition = buffer.subarray(0, 1 << 16).indexOf('thmb')
  if (markPosition < 0) return null
  // The decoder skips pictures that are marked as thumbnails, so the mark is removed from the preview.
  buffer.write('free', markPosition, 'latin1')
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
async function convertToJpeg(path) {
  const buffer = await readFile(path)
  const { exif, icc } = await sharp(buffer).metadata()
  const { width, height, data } = await decode({ buffer })
  const jpeg = await sharp(data, { raw: { width, height, channels: 4 } })
    .removeAlpha()
    .jpeg({ quality: 92 })
    .toBuffer()
  // Adds the time, place and color profile of the HEIC photo. A JPEG stores them in segments before the picture.
  const segments = [
    exif && segment(0xe1, Buffer.concat([Buffer.from('Exif\0\0', 'latin1'), withUprightOrientation(exif)])),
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
  // A segment of a JPEG can contain 64 KB. Longer content is left out, for example a preview in the Exif data or the profile of
  // a printer.
  if (length > 0xffff) return Buffer.alloc(0)
  return Buffer.concat([Buffer.from([0xff, marker, length >> 8, length & 0xff]), content])
}

/**
 * Returns the Exif data with the orientation set to upright, because the decoded picture is already rotated.
 * @param {Buffer} exif
 */
function withUprightOrientation(exif) {
  const tiff = exif.toString('latin1', 0, 4) === 'Exif' ? exif.subarray(6) : exif
  const isLittle = tiff.toString('latin1', 0, 2) === 'II'
  const read16 = (/** @type {number} */ at) => (isLittle ? tiff.readUInt16LE(at) : tiff.readUInt16BE(at))
  try {
    const start = isLittle ? tiff.readUInt32LE(4) : tiff.readUInt32BE(4)
    for (let entry = start + 2; entry < start + 2 + read16(start) * 12; entry += 12) {
      if (read16(entry) !== orientationTag) continue
      if (isLittle) tiff.writeUInt16LE(1, entry + 8)
      else tiff.writeUInt16BE(1, entry + 8)
    }
    return tiff
  } catch {
    // Truncated Exif data are left out.
    return Buffer.alloc(0)
  }
}
