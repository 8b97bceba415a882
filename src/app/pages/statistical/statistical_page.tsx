/*
 * Joins three pages of statistics under one tab bar and offers the visible one as a picture. The
 * selected tab's number is the shared state: the bar and the pages both read and set it, and the
 * export uses it to find the page's element.
 */
import { DotsThreeVerticalIcon } from '@phosphor-icons/react/DotsThreeVertical'
import { type ReactNode, useRef, useState } from 'react'
import { DiaryHelper } from '#app/device/screenshot/save_or_share_element_as_picture.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import { VomoTabBar } from '#app/widgets/page/tabs_within_page.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { showActionSheet } from '#app/widgets/sheets/action_sheet.tsx'
import { S } from '#common/texts/s.ts'
import { StatisticalMonthPage, StatisticalYearPage } from './statistical_period_pages.tsx'
import { StatisticalTotalPage } from './statistical_total_page.tsx'

/** Page with statistics for a month, a year and the whole diary. */
export function StatisticalPage() {
  const [selected, select] = useState(0)
  const pages = useRef<HTMLElement[]>([])
  // React also calls a ref with null when it detaches the element. That call is ignored, and the
  // next element overwrites the entry of its tab.
  const ref = (tab: number) => (page: HTMLElement | null) => {
    if (page) pages.current[tab] = page
  }
  // Takes the export first and returns the action for the menu, so the element is looked up when
  // the user taps, not when the menu is built. If the tab has no element yet, nothing is exported.
  const send = (exportImage: (view: HTMLElement) => Promise<void>) => () => {
    const page = pages.current[selected]
    return page && exportImage(page)
  }
  const offerExport = () =>
    void showActionSheet({
      sections: [
        [
          { title: S.shareCurrentPage, run: send(DiaryHelper.shareImage) },
          { title: S.saveCurrentPage, run: send(DiaryHelper.saveImageToLocal) },
        ],
      ],
      pageName: 'StatisticalOptionDialog',
    })
  // The order here, the numbers given to ref and the order of the titles in the tab bar must
  // agree, otherwise the wrong page would be exported.
  const tabs: readonly ReactNode[] = [
    <StatisticalMonthPage key="month" ref={ref(0)} />,
    <StatisticalYearPage key="year" ref={ref(1)} />,
    <StatisticalTotalPage key="total" ref={ref(2)} />,
  ]
  return (
    <PageScaffold
      scrollsItself
      appBar={
        <VomoAppBar
          title={<VomoTabBar tabs={[S.monthly, S.yearly, S.total]} selected={selected} onSelect={select} />}
          actions={
            <IconButton label={S.moreActions} onTap={offerExport}>
              <DotsThreeVerticalIcon size={22} weight="bold" />
            </IconButton>
          }
        />
      }
    >
      <TabPages pages={tabs} selected={selected} onSelect={select} isTurnedByTabsOnly />
    </PageScaffold>
  )
}
