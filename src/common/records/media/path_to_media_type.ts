import mime from 'mime'
import type { MediaType } from './media_type.ts'

/** Returns the media type that a file's extension stands for. */
export function pathToMediaType(path: string): MediaType {
  const [type] = mime.getType(path)?.split('/') ?? []
  return type === 'image' || type === 'video' || type === 'audio' ? type : 'file'
}
