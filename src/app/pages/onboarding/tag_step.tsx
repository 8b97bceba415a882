import { charactersOf } from '#common/text/characters_of.ts'
import { StepScaffold } from './step_scaffold.tsx'
import styles from './tag_step.module.css'

const starters = [
  '🧩今天很碎',
  '🍚好好吃饭',
  '🌿被治愈了',
  '🌊心里有浪',
  '💡灵感闪回',
  '🚶城市漫游',
  '🧠值得复盘',
  '🏅小小胜利',
  '📌想留住',
  '🔒不想公开',
  '🎈小小幸运',
  '🫀身体信号',
]

interface Props {
  readonly chosen: readonly string[]
  readonly onToggled: (tag: string) => void
}

/** Tags for the beginning. They are made when the last step is done. */
export function TagStep({ chosen, onToggled }: Props) {
  return (
    <StepScaffold
      title="给日记准备几个小暗号"
      subtitle="选一些更像你自己的标签。它们会自动创建，已有同名标签不会重复。"
    >
      <div className={styles.panel}>
        {starters.map((tag) => (
          <button
            key={tag}
            type="button"
            aria-pressed={chosen.includes(tag)}
            className={styles.tag}
            onClick={() => onToggled(tag)}
          >
            <Words tag={tag} />
          </button>
        ))}
      </div>
    </StepScaffold>
  )
}

/** The emoji stands a little apart. */
function Words({ tag }: { readonly tag: string }) {
  const [emoji = ''] = charactersOf(tag)
  return (
    <>
      <span className={styles.emoji}>{emoji}</span>
      {tag.slice(emoji.length)}
    </>
  )
}
