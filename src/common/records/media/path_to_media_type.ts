import mime from 'mime'
import type { MediaType } from './media_type.ts'

/** Returns the media type of a file, which is recognized by the file extension. */
export function pathToMediaType(path: string): MediaType {
  const [type] = mime.getType(path)?.split('/') ?? []
  return type === 'image' || type === 'video' || type === 'audio' ? type : 'file'
}
