import { DiaryMood } from '#common/records/entries/diary_mood.ts'

interface Props {
  readonly mood: string
  /** In points, however large the letters are. */
  readonly size: number
}

/** An emoji is a little larger than its letters. */
const letters = 0.84

/** A mood to be chosen, or the chosen one: it is there at once, unlike a photograph. */
export function MoodSign({ mood, size }: Props) {
  if (DiaryMood.isAssetsEmoji(mood))
    return (
      <img
        src={`/${mood}`}
        alt=""
        width={size}
        height={size}
        style={{ display: 'block' }}
        draggable={false}
      />
    )
  return <span style={{ fontSize: size * letters, lineHeight: 1 }}>{mood}</span>
}
