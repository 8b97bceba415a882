import { graphemesOf } from '#common/text/graphemes_of.ts'
import { S } from '#common/texts/s.ts'
import styles from './tag_step.module.css'
import { TitledStep } from './titled_step.tsx'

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

/** Onboarding step that suggests tags for a new diary. The chosen tags are created after the last step. */
export function TagStep({ chosen, onToggled }: Props) {
  return (
    <TitledStep title={S.onboardingTags} subtitle={S.onboardingTagsDesc}>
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
    </TitledStep>
  )
}

/** Text of a suggested tag, with a small gap between its emoji and its name. */
function TagText({ tag }: { readonly tag: string }) {
  const [emoji = ''] = graphemesOf(tag)
  return (
    <>
      <span className={styles.emoji}>{emoji}</span>
      {tag.slice(emoji.length)}
    </>
  )
}
