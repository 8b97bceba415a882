import { useState } from 'react'
import { usePopGuard } from '#app/layers/layer_context.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { DateTimeHelper } from '#app/navigation/ask_for_date_and_time/date_time_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { KeepAliveWrapperView } from '#app/widgets/page/keep_alive_wrapper_view.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { FontPreference } from '#common/records/themes/font_preference.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { sleep } from '#common/time/sleep.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './component_gallery_page.module.css'

/** Lets developers open every kind of dialog, sheet and page, and shows what each returns. */
export function LayersTab() {
  const [isOn, setIsOn] = useState(true)
  const [answer, setAnswer] = useState<unknown>()
  const show = async (result: Promise<unknown>) => setAnswer(await result)
  return (
    <>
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
          title="goEditOrCreatePage"
          onTap={() => show(NavigationHelper.goEditOrCreatePage({ text: S.appName, hint: S.inputLink }))}
        />
        <AppListTile
          title="goSelectFontInfo"
          onTap={() => show(NavigationHelper.goSelectFontInfo(FontPreference.builtIn))}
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
        <AppListTile title="showAppDatePicker" onTap={() => show(pickDay(TimeHelper.getUtcDate()))} />
        <AppListTile
          title="showAppDatePicker · 5/5/1995"
          onTap={() => show(pickDay(CalendarDay.of(1995, 5, 5)))}
        />
        <AppListTile title="showDateTimePicker" onTap={() => show(pickCapsuleTime())} />
        <AppListTile title="selectMonth" onTap={() => show(NavigationHelper.selectMonth(10))} />
        <AppListTile title="selectYear" onTap={() => show(NavigationHelper.selectYear(2020))} />
        <AppListTile title="pickColor" onTap={() => show(NavigationHelper.pickColor(0xff2196f3))} />
        <AppListTile title="pickTagColor" onTap={() => show(NavigationHelper.pickTagColor(0xff4caf50))} />
      </AppSection>
      <AppSection>
        <AppListTile title="showToast" onTap={() => ToastHelper.showToast(S.saveSuccess)} />
        <AppListTile title="withLoading" onTap={() => withLoadingCover(S.settings, () => sleep(1500))} />
        <AppSwitchListTile title="KeepAliveWrapperView" value={isOn} onChanged={setIsOn} />
        <KeepAliveWrapperView isShown={isOn}>
          <textarea
            className={styles.field}
            rows={1}
            placeholder={S.defaultSign}
            aria-label={S.defaultSign}
          />
        </KeepAliveWrapperView>
      </AppSection>
      <AppSection>
        <AppListTile title="navPage" onTap={NavigationHelper.goGallery} />
        <AppListTile
          title="usePopGuard"
          onTap={() => NavigationHelper.navPage(<AskingPage />, { pageName: '/AskingPage' })}
        />
        <AppListTile
          title="navTransparentPage"
          onTap={() => NavigationHelper.navTransparentPage(<AskingPage />, { pageName: '/AskingPage' })}
        />
      </AppSection>
      <AppSafeBottomSpace />
    </>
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

const pickDay = (initialDate: CalendarDay) =>
  NavigationHelper.showAppDatePicker({ initialDate, upperDate: TimeHelper.getUtcDate() })

function pickCapsuleTime() {
  const tomorrow = CalendarDay.addDays(TimeHelper.getUtcDate(), 1)
  return DateTimeHelper.showDateTimePicker({
    firstDate: tomorrow,
    initialDate: tomorrow,
    lastDate: CalendarDay.of(2500, 1, 1),
  })
}

const ask = async () => (await NavigationHelper.showWarn({ content: S.defaultSign })) === true

/** Sample page that asks for confirmation before it closes. */
function AskingPage() {
  usePopGuard(ask)
  return <PageScaffold appBar={<VomoAppBar title="usePopGuard" />}>{null}</PageScaffold>
}

/** Sample rows. A tap on a row closes the sheet and returns the row's number. */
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
