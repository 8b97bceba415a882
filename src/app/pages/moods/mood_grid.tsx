import { haptics } from '#app/layers/haptics.ts'
import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import { useTaps } from '#app/widgets/use_taps.ts'
import { DiaryMood } from '#common/records/moods/recognize_and_name_mood.ts'
import styles from './moods.module.css'

interface Props {
  readonly moods: readonly string[]
  /** Called when the user taps a mood. If it is missing, the moods can't be tapped. */
  readonly onChoose?: (mood: string) => void
  readonly onLongPress?: (mood: string) => void
}

/** Moods in rows of seven, so that a whole set fits on the screen. */
export function MoodGrid({ moods, onChoose, onLongPress }: Props) {
  return (
    <div className={styles.grid}>
      {moods.map((mood) => (
        <MoodCell
          key={mood}
          mood={mood}
          onTap={onChoose && (() => onChoose(mood))}
          onLongPress={onLongPress && (() => onLongPress(mood))}
        />
      ))}
    </div>
  )
}

interface CellProps {
  readonly mood: string
  readonly onTap: (() => void) | undefined
  readonly onLongPress: (() => void) | undefined
}

function MoodCell({ mood, onTap, onLongPress }: CellProps) {
  const choose = () => {
    haptics.selectionClick()
    onTap?.()
  }
  const taps = useTaps({ onTap: choose, onLongPress })
  const sign = <MoodIcon mood={mood} size={38} />
  if (!onTap) return <span className={styles.cell}>{sign}</span>
  return (
    <button type="button" className={styles.cell} aria-label={DiaryMood.nameOf(mood)} {...taps}>
      {sign}
    </button>
  )
}
