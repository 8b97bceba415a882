import { useState } from 'react'
import { S } from '../../../common/texts/s.ts'
import { withLoading } from '../../layers/loading.ts'
import { ToastHelper } from '../../layers/toast_helper.ts'
import { NavigationHelper } from '../../navigation/navigation_helper.tsx'
import { AppListTile } from '../../widgets/app_list_tile.tsx'
import { AppSafeBottomSpace } from '../../widgets/app_safe_bottom_space.tsx'
import { AppSection } from '../../widgets/app_section.tsx'
import { AppSwitchListTile } from '../../widgets/app_switch_list_tile.tsx'
import { PageScaffold } from '../../widgets/page_scaffold.tsx'
import { VomoAppBar } from '../../widgets/vomo_app_bar.tsx'

/** For those who build the diary: everything that opens and closes, to be tried by hand. */
export function LayersPage() {
  const [isOn, setIsOn] = useState(true)
  const [answer, setAnswer] = useState<unknown>()
  const show = async (result: Promise<unknown>) => setAnswer(await result)
  return (
    <PageScaffold appBar={<VomoAppBar title="NavigationHelper" />}>
      <AppSection header={`→ ${JSON.stringify(answer) ?? ''}`}>
        <AppListTile title="showWarn" onTap={() => show(warn())} />
        <AppListTile title="showThreeButtonsWarn" onTap={() => show(warnOfThree())} />
        <AppListTile
          title="showGotWarn"
          onTap={() => show(NavigationHelper.showGotWarn({ content: S.defaultSign }))}
        />
      </AppSection>
      <AppSection>
        <AppListTile
          title="showEditDialog"
          onTap={() => show(NavigationHelper.showEditDialog({ text: '', hint: S.defaultSign }))}
        />
        <AppListTile
          title="showEditDialog · multiline"
          onTap={() =>
            show(NavigationHelper.showEditDialog({ text: '', hint: S.defaultSign, multiline: true }))
          }
        />
        <AppListTile
          title="showBottomDialog"
          onTap={() => show(NavigationHelper.showBottomDialog(<Rows count={3} />, { showDragHandle: true }))}
        />
        <AppListTile
          title="showBottomDialog · halfScreen"
          onTap={() =>
            show(
              NavigationHelper.showBottomDialog(<Rows count={30} />, {
                showDragHandle: true,
                halfScreen: true,
              }),
            )
          }
        />
        <AppListTile
          title="showTopDialog"
          onTap={() => show(NavigationHelper.showTopDialog(<Rows count={4} />, { tag: '/rows' }))}
        />
      </AppSection>
      <AppSection>
        <AppListTile title="showToast" onTap={() => ToastHelper.showToast(S.saveSuccess)} />
        <AppListTile title="withLoading" onTap={() => withLoading(S.settings, () => sleep(1500))} />
        <AppSwitchListTile title="AppSwitch" value={isOn} onChanged={setIsOn} />
      </AppSection>
      <AppSection>
        <AppListTile title="navPage" onTap={NavigationHelper.goLayers} />
        <AppListTile
          title="navTransparentPage"
          onTap={() => NavigationHelper.navTransparentPage(<LayersPage />, { pageName: '/LayersPage' })}
        />
      </AppSection>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

function warn() {
  return NavigationHelper.showWarn({
    title: S.language,
    content: S.permissionInBrowser,
    onConfirm: () => void NavigationHelper.showGotWarn({ content: S.saveSuccess }),
  })
}

function warnOfThree() {
  const done = () => ToastHelper.showToast(S.saveSuccess)
  return NavigationHelper.showThreeButtonsWarn({
    title: S.shareFilesTitle,
    content: S.permissionStorageForPicker,
    confirm: S.confirm,
    warn: S.goToSettings,
    onConfirm: done,
    onWarn: done,
  })
}

/** A sheet may open the next one, and each row answers its number. */
function Rows({ count }: { readonly count: number }) {
  return (
    <>
      <AppSection>
        {Array.from({ length: count }, (_, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows never change
          <AppListTile key={index} title={`${index + 1}`} onTap={() => NavigationHelper.pop(index + 1)} />
        ))}
      </AppSection>
      <AppSafeBottomSpace />
    </>
  )
}

const sleep = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))
