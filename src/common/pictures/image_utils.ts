import { isWebLink } from '#common/files/is_web_link.ts'
/** What the path of a picture or another file says of it. */
export const ImageUtils = {
  isNetworkImage: (path: string): boolean => isWebLink(path),

  /** A picture of the diary's own. */
  isAssetImage: (path: string): boolean => path.startsWith('assets/'),

  isHeicOrHeif: (path: string): boolean => /\.hei[cf]$/i.test(path),

  isGifPath: (path: string): boolean => /\.gif$/i.test(path),
}
