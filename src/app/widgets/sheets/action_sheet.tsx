import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { MenuAction } from '#app/widgets/dialogs/menu_action.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { useSingleRun } from '#app/widgets/use_single_run.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'
import styles from './action_sheet.module.css'
import { AppBottomPopupTitle } from './sheet_title.tsx'

interface SheetAction
  extends Pick<MenuAction<never>, 'icon' | 'isDestructive' | 'hasNextStep' | 'runsBeforeClosing'> {
  readonly title: string
  readonly subtitle?: string | undefined
  run(): unknown
}

interface Props {
  /** What the actions in the sheet are for: a name as `title`, or the beginning of a text as `words`. */
  readonly title?: string
  readonly words?: string
  /** Groups of actions in the sheet. Empty groups are left out. */
  readonly sections: readonly (readonly SheetAction[])[]
  readonly pageName: string
}

/**
 * Shows a sheet with actions. The action that the user taps runs after the sheet has closed, or before if it has
 * `runsBeforeClosing`.
 */
export async function showActionSheet({ title, words, sections, pageName }: Props): Promise<void> {
  const action = await NavigationHelper.showBottomDialog<SheetAction>(
    <>
      {title ? (
        <AppBottomPopupTitle title={title} align="start" />
      ) : (
        <ScreenReaderTitle text={words ?? S.moreActions} />
      )}
      {words !== undefined && (
        <p dir="auto" className={styles.excerpt}>
          {words}
        </p>
      )}
      {sections
        .filter((actions) => actions.length > 0)
        .map((actions) => (
          <AppSection key={actions[0]?.title}>
            {actions.map((action) => (
              <Row key={action.title} action={action} />
            ))}
          </AppSection>
        ))}
      <AppSafeBottomSpace height={8} />
    </>,
    { pageName, haptic: false, showDragHandle: true },
  )
  await action?.run()
}

function Row({ action }: { readonly action: SheetAction }) {
  const { title, subtitle, icon: Icon, isDestructive, hasNextStep, runsBeforeClosing } = action
  const { layer } = useLayer()
  const choose = useSingleRun(async () => {
    if (!runsBeforeClosing) return layers.close(layer, action)
    const running = action.run()
    // Waits until the effect of the action is visible on the page, and only then closes the sheet. Closing takes so long that
    // it would delay the effect.
    await new Promise(requestAnimationFrame)
    await sleep()
    layers.close(layer, { run: () => running })
  })
  const color = isDestructive ? 'var(--accent)' : undefined
  return (
    <AppListTile
      title={title}
      subtitle={subtitle}
      titleColor={color}
      leading={Icon && <Icon size={22} color={color} />}
      trailing={hasNextStep ? undefined : false}
      onTap={choose}
    />
  )
}
