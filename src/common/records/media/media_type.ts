/** Types of media in entries. The database stores positions in this list. */
export const mediaTypes = ['image', 'video', 'audio', 'file', 'livePhoto'] as const

export type MediaType = (typeof mediaTypes)[number]

export const MediaType = {
  isPhoto: (type: MediaType): boolean => type === 'image' || type === 'livePhoto',

  isVisualMedia: (type: MediaType): boolean => MediaType.mediaGroupCategory(type) === 'image',

  isFileOrAudio: (type: MediaType): boolean => !MediaType.isVisualMedia(type),

  /** Returns the type of media group that can contain this type of media. Images and videos can be in the same group. */
  mediaGroupCategory: (type: MediaType): 'image' | 'audio' | 'file' =>
    type === 'audio' || type === 'file' ? type : 'image',
}
