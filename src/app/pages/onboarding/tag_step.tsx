import { graphemesOf } from '#common/text/graphemes_of.ts'
import { S } from '#common/texts/s.ts'
import { StepScaffold } from './step_scaffold.tsx'
import styles from './tag_step.module.css'

const starters = [
  'starterTagScattered',
  'starterTagMeals',
  'starterTagHealed',
  'starterTagWaves',
  'starterTagIdea',
  'starterTagWalk',
  'starterTagReview',
  'starterTagWin',
  'starterTagKeep',
  'starterTagPrivate',
  'starterTagLuck',
  'starterTagBody',
] as const

export type StarterTag = (typeof starters)[number]

interface Props {
  readonly chosen: readonly StarterTag[]
  readonly onToggled: (tag: StarterTag) => void
}

/** Suggests tags for a new diary. They are created when the last step is done. */
export function TagStep({ chosen, onToggled }: Props) {
  return (
    <StepScaffold title={S.onboardingTags} subtitle={S.onboardingTagsDesc}>
      <div className={styles.panel}>
        {starters.map((tag) => (
          <button
            key={tag}
            type="button"
            aria-pressed={chosen.includes(tag)}
            className={styles.tag}
            onClick={() => onToggled(tag)}
          >
            <TagText tag={S[tag]} />
          </button>
        ))}
      </div>
    </StepScaffold>
  )
}

/** Separates the emoji from the text by a small gap. */
function TagText({ tag }: { readonly tag: string }) {
  const [emoji = ''] = graphemesOf(tag)
  return (
    <>
      <span className={styles.emoji}>{emoji}</span>
      {tag.slice(emoji.length)}
    </>
  )
}
