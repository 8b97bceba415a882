import { statfs } from 'node:fs/promises'
import { AppException } from '#common/errors/app_exception.ts'

/** Says it before the disk is full: then the database still has room for what the person writes meanwhile. */
export async function ensureRoom(folder: string, bytes: number): Promise<void> {
  const { bavail, bsize } = await statfs(folder)
  if (bytes > bavail * bsize) throw new AppException(`No room for ${bytes} bytes`, 'errorNoSpace')
}
