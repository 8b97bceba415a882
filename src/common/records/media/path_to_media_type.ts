import mime from 'mime'
import type { MediaType } from './media_type.ts'

/** The kind of a file, as far as its name tells. */
export function pathToMediaType(path: string): MediaType {
  const [type] = mime.getType(path)?.split('/') ?? []
  return type === 'image' || type === 'video' || type === 'audio' ? type : 'file'
}
