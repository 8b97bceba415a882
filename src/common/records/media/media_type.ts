/** In the order whose positions the database stores. */
export const mediaTypes = ['image', 'video', 'audio', 'file', 'livePhoto'] as const

export type MediaType = (typeof mediaTypes)[number]

export const MediaTypeExt = {
  /** Also one that moves. */
  isPhoto: (type: MediaType): boolean => type === 'image' || type === 'livePhoto',

  isVisualMedia: (type: MediaType): boolean => MediaTypeExt.mediaGroupCategory(type) === 'image',

  isFileOrAudio: (type: MediaType): boolean => !MediaTypeExt.isVisualMedia(type),

  /** Whatever can be seen goes together with the pictures. */
  mediaGroupCategory: (type: MediaType): 'image' | 'audio' | 'file' =>
    type === 'audio' || type === 'file' ? type : 'image',
}
