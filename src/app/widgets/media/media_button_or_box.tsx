import type { CSSProperties, ReactNode } from 'react'
import { DiaryMedia } from '#common/records/media/diary_media.ts'

interface Props {
  readonly media: DiaryMedia
  /** Called when the user taps the photo or file. Without this function, the tap goes to the parent element. */
  readonly onTap: (() => void) | undefined
  readonly className: string | undefined
  readonly style?: CSSProperties
  readonly 'data-border'?: boolean
  readonly children: ReactNode
}

/** The box around a photo, video, audio or other file. It is a button if `onTap` is given. */
export function MediaButtonOrBox({ media, onTap, ...boxProps }: Props) {
  if (!onTap) return <span {...boxProps} />
  return <button type="button" aria-label={DiaryMedia.title(media)} onClick={onTap} {...boxProps} />
}
