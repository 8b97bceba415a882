import { isWebLink } from '#common/files/is_web_link.ts'
/** Recognizes by the path of an image whether it is on the web, part of the app, a HEIC photo or a GIF. */
export const ImageUtils = {
  isNetworkImage: (path: string): boolean => isWebLink(path),

  /** Whether the image is part of the app itself and not one of the user's. */
  isAssetImage: (path: string): boolean => path.startsWith('assets/'),

  isHeicOrHeif: (path: string): boolean => /\.hei[cf]$/i.test(path),

  isGifPath: (path: string): boolean => /\.gif$/i.test(path),
}
