import { isWebLink } from '#common/files/is_web_link.ts'
/** Recognizes kinds of images by their paths. */
export const ImageUtils = {
  isNetworkImage: (path: string): boolean => isWebLink(path),

  /** Whether the image is part of the app. */
  isAssetImage: (path: string): boolean => path.startsWith('assets/'),

  isHeicOrHeif: (path: string): boolean => /\.hei[cf]$/i.test(path),

  isGifPath: (path: string): boolean => /\.gif$/i.test(path),
}
