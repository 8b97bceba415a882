import type { ReactNode } from 'react'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { usePictureFailure } from '#app/widgets/pictures/use_picture_failure.ts'
import { isWebLink } from '#common/files/is_web_link.ts'

interface Props {
  readonly address: string
  readonly className?: string | undefined
  /** Content in place of a picture that can't be loaded. If it is missing, nothing is shown. */
  readonly fallback?: ReactNode
}

/** Width and height in device pixels of the largest picture on a link card, the cover of a song. */
const maxSize = 224

/** The icon or cover of a link card, which is not stored in the diary. */
export function WebPicture({ address, className, fallback }: Props) {
  const source = isWebLink(address) ? mediaUrls.thumbnailUrl(address, maxSize, maxSize) : ''
  const { why, attempt, isAvailable, onError } = usePictureFailure(source)
  if (why || source === '') return fallback
  return (
    <img
      key={attempt}
      className={className}
      src={isAvailable ? source : undefined}
      style={{ visibility: isAvailable ? undefined : 'hidden' }} // an image without a URL has a border
      alt=""
      decoding="async"
      draggable={false}
      onError={onError}
    />
  )
}
