/*
 * Lets the user pick an icon as a draft and apply it in a second step. Tapping a tile changes only
 * the local selection; the button in the app bar passes that selection to the launcher icon
 * provider. The tiles are built from launcherIcons and form one radio group, in which the tile
 * whose icon equals the selection is marked.
 */
import { CheckIcon } from '@phosphor-icons/react/Check'
import { useState } from 'react'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { launcherIconProvider } from '#app/state/preferences/launcher_icon.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { NarrowFullWidthColons } from '#app/widgets/narrow_full_width_colons.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppCheckListTile } from '#app/widgets/rows/app_check_list_tile.tsx'
import { IsRadioGroupContext } from '#app/widgets/rows/app_section.tsx'
import { launcherIconPath, launcherIcons } from '#common/device/launcher_icons.ts'
import { S } from '#common/texts/s.ts'
import styles from './settings_icon_page.module.css'

/** Page to choose the app's icon in the browser tab and on the home screen. The icon changes when the user confirms. */
export function SettingsIconPage() {
  const launcherIcon = useNotifier(launcherIconProvider)
  // The icon in use is only the starting value of the draft. Later changes in the provider don't
  // replace what the user has tapped, and leaving the page without confirming drops the draft.
  const [selected, select] = useState(useWatch(launcherIconProvider))
  const apply = async () => {
    // The message appears only if update reports success. Otherwise this page says nothing, and
    // the selection stays so that the user can confirm again.
    if (await launcherIcon.update(selected)) ToastHelper.showToast(S.saveSuccess)
  }
  return (
    <PageScaffold
      appBar={
        <VomoAppBar
          title={S.appIcon}
          actions={
            <IconButton label={S.done} onTap={() => void apply()}>
              <CheckIcon size={22} weight="bold" color="var(--accent)" />
            </IconButton>
          }
        />
      }
    >
      <p className={styles.tip}>
        <NarrowFullWidthColons text={S.androidAppIconTip} />
      </p>
      <IsRadioGroupContext value={true}>
        <div className={styles.icons} role="radiogroup" aria-label={S.appIcon}>
          {launcherIcons.map(({ icon, name }) => (
            <div key={icon} className={styles.icon}>
              <AppCheckListTile
                title={name()}
                leading={<img className={styles.picture} src={launcherIconPath(icon)} alt="" />}
                selected={icon === selected}
                onChanged={() => select(icon)}
              />
            </div>
          ))}
        </div>
      </IsRadioGroupContext>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
