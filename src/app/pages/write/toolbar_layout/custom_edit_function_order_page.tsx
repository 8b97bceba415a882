/*
 * Lets the user arrange the toolbar and see the result in a preview. The order and visibility come
 * from `buttonConfigStateProvider`, the icon size from `diaryConfigStateProvider`. The page keeps
 * no state of its own: each control calls a notifier, and the watched values then render the
 * preview and the rows again.
 */
import { EyeIcon } from '@phosphor-icons/react/Eye'
import { EyeSlashIcon } from '@phosphor-icons/react/EyeSlash'
import { toolbarButtons } from '#app/pages/write/toolbar/toolbar_buttons.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { buttonConfigStateProvider } from '#app/state/toolbar/button_config_state.ts'
import { AppSlider } from '#app/widgets/fields/app_slider.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { S } from '#common/texts/s.ts'
import { ReorderableButtons } from './reorderable_buttons.tsx'
import styles from './toolbar_layout.module.css'

/** Page with settings for the buttons of the editor's toolbar: which are shown, their order and their size. */
export function CustomEditFunctionOrderPage() {
  const config = useNotifier(buttonConfigStateProvider)
  const { orders } = useWatch(buttonConfigStateProvider)
  const diaryConfig = useNotifier(diaryConfigStateProvider)
  const size = useWatch(diaryConfigStateProvider, ({ toolbarIconSize }) => toolbarIconSize)
  // Ids without a button, such as `livePhoto`, are dropped. Hidden buttons stay in the list,
  // because their rows hold the switch that shows them again; only the preview leaves them out.
  const buttons = orders.flatMap(({ id, visible }) => {
    const button = toolbarButtons[id]
    return button ? { id, visible, icon: button.icon, label: button.label() } : []
  })
  // `onMove` gives positions among these rows, which can differ from those in `orders`. With
  // image, livePhoto, video stored, video is at 1 here but at 2 there, so `reorder` also gets the
  // ids that the positions refer to. The preview's minimum height grows with the icons, from 35.4
  // at size 20 to 53.1 at size 30, and holds even if all buttons are hidden. The number beside the
  // slider is cut to an integer, but the size is stored as the slider gives it: 24.6 shows as 24.
  return (
    <PageScaffold appBar={<VomoAppBar title={S.functionButtonSizeOrder} />}>
      <AppSection header={S.preview}>
        <div className={styles.preview} style={{ minHeight: size * 1.77 }}>
          {buttons.map(({ id, visible, icon: Icon }) => visible && <Icon key={id} size={size} />)}
        </div>
      </AppSection>
      <AppSection>
        <div className={styles.size}>
          <span>{S.iconSize}</span>
          <AppSlider
            label={S.iconSize}
            min={20}
            max={30}
            value={size}
            onChanged={(next) => diaryConfig.change('toolbarIconSize', next)}
          />
          <span className={styles.number}>{Math.trunc(size)}</span>
        </div>
      </AppSection>
      <AppSection>
        <ReorderableButtons
          rows={buttons.map(({ id, visible, ...row }) => ({
            id,
            ...row,
            action: (
              <button
                type="button"
                role="switch"
                aria-checked={visible}
                aria-label={row.label}
                className={styles.eye}
                onClick={() => config.toggleVisible(id)}
              >
                {visible ? <EyeIcon size={20} /> : <EyeSlashIcon size={20} />}
              </button>
            ),
          }))}
          onMove={(from, to) =>
            config.reorder(
              buttons.map(({ id }) => id),
              [from, to],
            )
          }
        />
      </AppSection>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
