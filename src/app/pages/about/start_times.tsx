import { startup } from '#app/bridge/startup.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import styles from './about.module.css'

/** So many milliseconds a start may take to be called this. */
const marks = [
  { name: 'good', words: '优秀', below: 800 },
  { name: 'fair', words: '良好', below: 1200 },
  { name: 'slow', words: '需优化', below: Number.POSITIVE_INFINITY },
]

/** How long this page has taken to open, and to get to each step on the way. */
export function StartTimes() {
  const steps = Object.entries(startup.checkpoints()).sort(([, a], [, b]) => a - b)
  const total = startup.checkpoints().first_frame_rendered ?? 0
  const mark = marks.find(({ below }) => total < below)
  const showSteps = () =>
    void NavigationHelper.showGotWarn({
      title: '启动性能详细数据',
      content: steps.map(([name, time]) => `${name.replaceAll('_', '_\u200b')}: ${time}ms`).join('\n'),
      confirm: '关闭',
    })
  return (
    <AppSection header="启动性能">
      <AppListTile
        title="总启动时间"
        valueText={`${total}ms`}
        trailing={
          <span className={styles.mark} data-mark={mark?.name}>
            {mark?.words}
          </span>
        }
      />
      <AppListTile title={`所有检查点 (${steps.length})`} onTap={showSteps} />
    </AppSection>
  )
}
