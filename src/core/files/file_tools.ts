import { rm } from 'node:fs/promises'
import exifr from 'exifr'
import sharp from 'sharp'
import type { Millis } from '#common/time/millis.ts'
import { archive } from './archive.ts'

export interface FileTimeInfo {
  readonly path: string
  readonly createTime: Millis
  readonly modifiedTime: Millis
}

/** What many features do with files. */
export const FileTools = {
  archive,

  /** Tries again while something else still writes into the folder. */
  deleteDirectory(folder: string): Promise<void> {
    return rm(folder, { recursive: true, force: true, maxRetries: 2, retryDelay: 100 })
  },

  /** When the photo was taken, as far as it says so itself. */
  async getFileTimeInfo(path: string): Promise<FileTimeInfo | null> {
    try {
      const { DateTimeOriginal: taken } = await exifr.parse(await exifOf(path), ['DateTimeOriginal'])
      // A camera whose clock was never set writes zeros, and those come out as 1899.
      if (!(taken.getFullYear() >= 1900)) return null
      const time: Millis = taken.getTime()
      return { path, createTime: time, modifiedTime: time }
    } catch {
      return null
    }
  },

  /** Where the photo was taken, as far as it says so itself. */
  async getPhotoPosition(path: string): Promise<{ latitude: number; longitude: number } | null> {
    try {
      const { latitude, longitude } = await exifr.gps(await exifOf(path))
      return Number.isFinite(latitude) && Number.isFinite(longitude) ? { latitude, longitude } : null
    } catch {
      return null
    }
  },
}

/** The part of a photo that tells of itself. Where it can't be taken out, the reader has to find it in the file. */
async function exifOf(path: string): Promise<Uint8Array | string> {
  const { exif } = await sharp(path)
    .metadata()
    .catch(() => ({ exif: undefined }))
  if (!exif) return path
  return exif.toString('latin1', 0, 4) === 'Exif' ? exif.subarray(6) : exif
}
