/** In the order whose positions the database stores. */
export const mediaTypes = ['image', 'video', 'audio', 'file', 'livePhoto'] as const

export type MediaType = (typeof mediaTypes)[number]

export const MediaType = {
  /** Also one that moves. */
  isPhoto: (type: MediaType): boolean => type === 'image' || type === 'livePhoto',

  isVisualMedia: (type: MediaType): boolean => MediaType.mediaGroupCategory(type) === 'image',

  isFileOrAudio: (type: MediaType): boolean => !MediaType.isVisualMedia(type),

  /** Whatever can be seen goes together with the pictures. */
  mediaGroupCategory: (type: MediaType): 'image' | 'audio' | 'file' =>
    type === 'audio' || type === 'file' ? type : 'image',
}
