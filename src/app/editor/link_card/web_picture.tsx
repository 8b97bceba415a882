import { type ReactNode, useState } from 'react'
import { isWebLink } from '#common/files/is_web_link.ts'

interface Props {
  readonly address: string
  readonly className?: string | undefined
  /** Content in place of a picture that can't be loaded. If it is missing, nothing is shown. */
  readonly fallback?: ReactNode
}

/**
 * A picture that is loaded from its website and not stored in the diary. Other addresses are refused: a drawing in a `data:` URL
 * could freeze the page each time it opens, even without a network.
 */
export function WebPicture({ address, className, fallback }: Props) {
  const [hasFailed, setFailed] = useState(!isWebLink(address))
  if (hasFailed) return fallback
  return (
    <img
      className={className}
      src={address}
      alt=""
      decoding="async"
      draggable={false}
      onError={() => setFailed(true)}
    />
  )
}
