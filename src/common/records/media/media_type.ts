/** Types of media. The database stores positions in this list. */
export const mediaTypes = ['image', 'video', 'audio', 'file', 'livePhoto'] as const

export type MediaType = (typeof mediaTypes)[number]

export const MediaType = {
  /** Whether the media is a photo. Live photos count too. */
  isPhoto: (type: MediaType): boolean => type === 'image' || type === 'livePhoto',

  isVisualMedia: (type: MediaType): boolean => MediaType.mediaGroupCategory(type) === 'image',

  isFileOrAudio: (type: MediaType): boolean => !MediaType.isVisualMedia(type),

  /** Returns the type of group that can contain the media. Images and videos share one. */
  mediaGroupCategory: (type: MediaType): 'image' | 'audio' | 'file' =>
    type === 'audio' || type === 'file' ? type : 'image',
}
