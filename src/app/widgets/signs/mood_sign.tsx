import { useEffect, useState } from 'react'
import { retryOnReconnect } from '#app/bridge/connection.ts'
import { DiaryMood } from '#common/records/entries/diary_mood.ts'

interface Props {
  readonly mood: string
  /** In points, however large the letters are. Left out, a picture fills its room, and an emoji is a letter. */
  readonly size?: number
}

/** An emoji is a little larger than its letters. */
const letters = 0.84

/** A mood is there at once, unlike a photograph. */
export function MoodSign({ mood, size }: Props) {
  if (DiaryMood.isAssetsEmoji(mood)) return <Drawn mood={mood} size={size} />
  return size ? <span style={{ fontSize: size * letters, lineHeight: 1 }}>{mood}</span> : mood
}

/** While the diary is away its place stays empty, and it comes with the diary. */
function Drawn({
  mood,
  size = '100%',
}: {
  readonly mood: string
  readonly size: number | string | undefined
}) {
  const [tries, setTries] = useState(0)
  const [isMissing, setMissing] = useState(false)
  useEffect(() => (isMissing ? retryOnReconnect(() => setTries(tries + 1)) : undefined), [isMissing, tries])
  return (
    <img
      key={tries}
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
