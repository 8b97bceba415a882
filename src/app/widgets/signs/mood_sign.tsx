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
  if (DiaryMood.isAssetsEmoji(mood))
    return (
      <img
        src={`/${mood}`}
        alt={DiaryMood.nameOf(mood)}
        style={{ display: 'block', width: size ?? '100%', height: size ?? '100%' }}
        draggable={false}
      />
    )
  return size ? <span style={{ fontSize: size * letters, lineHeight: 1 }}>{mood}</span> : mood
}
