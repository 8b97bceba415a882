import { type ReactNode, useState } from 'react'

interface Props {
  readonly address: string
  readonly className?: string | undefined
  /** Stands there when the picture can't be had; without it nothing does. */
  readonly failure?: ReactNode
}

/** A picture that stays on the web. */
export function WebPicture({ address, className, failure }: Props) {
  const [hasFailed, setFailed] = useState(address === '')
  if (hasFailed) return failure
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
