/*
 * Shows a titled list of features inside StepScaffold, each with an icon, a title and a sentence.
 * The texts are Chinese literals and don't come from S.
 */
import { ClockCounterClockwiseIcon } from '@phosphor-icons/react/ClockCounterClockwise'
import { ColumnsIcon } from '@phosphor-icons/react/Columns'
import { DatabaseIcon } from '@phosphor-icons/react/Database'
import { LayoutIcon } from '@phosphor-icons/react/Layout'
import { LockIcon } from '@phosphor-icons/react/Lock'
import { ShuffleIcon } from '@phosphor-icons/react/Shuffle'
import { TextAaIcon } from '@phosphor-icons/react/TextAa'
import { TextBIcon } from '@phosphor-icons/react/TextB'
import styles from './feature_step.module.css'
import { StepScaffold } from './step_scaffold.tsx'

/**
 * Each entry holds the icon, the title and the description, in the order in which the list below
 * takes them apart. `as const` makes the entries tuples, so that the first part is typed as a
 * component and the others as strings. The titles are also the React keys and have to differ.
 */
const features = [
  [DatabaseIcon, '本地优先', '备份和同步，等你想好再开。'],
  [TextAaIcon, '自定义字体', '换成更顺眼的阅读和书写节奏。'],
  [LayoutIcon, '日记模板', '读书、观影、复盘都能一键开写。'],
  [ShuffleIcon, '随机回忆', '偶尔翻到过去某一天的自己。'],
  [ClockCounterClockwiseIcon, '那年今日', '看看往年的今天发生过什么。'],
  [ColumnsIcon, '五年日记', '同一天的几年，放在一起看。'],
  [TextBIcon, '富文本', '标题、列表、引用和重点都能留下。'],
  [LockIcon, '隐私锁', '不想公开的，就先放在这里。'],
] as const

/** What else the diary can do, to be found when somebody needs it. */
export function FeatureStep() {
  // With `scrolls`, a list that is too long for the screen can still be read to its end.
  return (
    <StepScaffold scrolls title="更多特性等你探索！" subtitle="快去书写你的第一个日记吧～">
      <ul className={styles.features}>
        {features.map(([Icon, title, description]) => (
          <li key={title} className={styles.feature}>
            <span className={styles.icon}>
              <Icon size={20} />
            </span>
            <span>
              <b>{title}</b>
              <small>{description}</small>
            </span>
          </li>
        ))}
      </ul>
    </StepScaffold>
  )
}
