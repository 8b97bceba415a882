import { useEffect, useState } from 'react'
import { retryOnReconnect } from '#app/bridge/connection.ts'
import { DiaryMood } from '#common/records/moods/recognize_and_name_mood.ts'

interface Props {
  readonly mood: string
  /**
   * Size of the mood's icon in px, whatever the font size is. Undefined: a picture fills its parent element, and an emoji has
   * the size of the text.
   */
  readonly size?: number
}

/** Font size of an emoji divided by its width. An emoji is slightly larger than its font size. */
const fontSizeRatio = 0.84

/** Shows a mood: an emoji or one of the app's pictures. */
export function MoodIcon({ mood, size }: Props) {
  if (DiaryMood.isAssetsEmoji(mood)) return <MoodPicture mood={mood} size={size} />
  return size ? <span style={{ fontSize: size * fontSizeRatio, lineHeight: `${size}px` }}>{mood}</span> : mood
}

/**
 * Picture of a mood. If it can't be loaded because the core can't be reached, it is invisible, and is loaded again on the next
 * connection.
 */
function MoodPicture({
  mood,
  size = '100%',
}: {
  readonly mood: string
  readonly size: number | string | undefined
}) {
  const [attempt, setAttempt] = useState(0)
  const [isMissing, setMissing] = useState(false)
  useEffect(
    () => (isMissing ? retryOnReconnect(() => setAttempt(attempt + 1)) : undefined),
    [isMissing, attempt],
  )
  return (
    <img
      key={attempt}
      src={`/${mood}`}
      alt={DiaryMood.nameOf(mood)}
      style={{
        display: 'block',
        width: size,
        height: size,
        visibility: isMissing ? 'hidden' : undefined,
      }}
      draggable={false}
      onLoad={() => setMissing(false)}
      onError={() => setMissing(true)}
    />
  )
}
