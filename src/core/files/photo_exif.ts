import exifr from 'exifr'
import sharp from 'sharp'
import type { Instant } from '#common/time/instant.ts'

interface FileTimeInfo {
  readonly path: string
  readonly createTime: Instant
  readonly modifiedTime: Instant
}

/**
 * EXIF tag with the time when a photo was taken. All calls use the same array, because exifr keeps its settings for each array
 * that it was ever given.
 */
const takenTags = ['DateTimeOriginal']

/** Returns when the photo was taken, or null if its EXIF data doesn't say that. */
export async function getFileTimeInfo(path: string): Promise<FileTimeInfo | null> {
  try {
    const { DateTimeOriginal: taken } = await exifr.parse(await exifOf(path), takenTags)
    // Cameras whose clock was never set write zeros, which are parsed as a date in 1899. Such a date is ignored.
    if (!(taken.getFullYear() >= 1900)) return null
    const time: Instant = taken.getTime()
    return { path, createTime: time, modifiedTime: time }
  } catch {
    return null
  }
}

/** Returns where the photo was taken, or null if its EXIF data doesn't say that. */
export async function getPhotoPosition(
  path: string,
): Promise<{ latitude: number; longitude: number } | null> {
  try {
    const { latitude, longitude } = await exifr.gps(await exifOf(path))
    return Number.isFinite(latitude) && Number.isFinite(longitude) ? { latitude, longitude } : null
  } catch {
    return null
  }
}

/**
 * Returns the EXIF data of a photo. If they can't be extracted, returns the path, so that the EXIF parser searches the file
 * itself.
 */
async function exifOf(path: string): Promise<Uint8Array | string> {
  const { exif } = await sharp(path)
    .metadata()
    .catch(() => ({ exif: undefined }))
  if (!exif) return path
  return exif.toString('latin1', 0, 4) === 'Exif' ? exif.subarray(6) : exif
}
