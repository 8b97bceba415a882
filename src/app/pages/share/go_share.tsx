import type { ReactElement } from 'react'
import { core } from '#app/bridge/core.ts'
import { maxEntriesInPicture } from '#app/cards/selection/selection_actions.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { Pages } from '#app/navigation/pages.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { S } from '#common/texts/s.ts'
import { ShareFiveYearDiaryPage } from './share_five_year_diary_page.tsx'
import { SharePage } from './share_page.tsx'

/**
 * Opens a page that shares the given entries as a picture. If there are too many, such as thousands in one tag, only the first
 * ones are used.
 */
export const goShare: Pages['goShare'] = (ids) => {
  const first = ids.slice(0, maxEntriesInPicture)
  return openWith(
    first,
    (find) => <SharePage diaries={find(first)} isWhole={first.length === ids.length} />,
    '/SharePage',
  )
}

export const goShareFiveYearDiary: Pages['goShareFiveYearDiary'] = (days) => {
  const idsOf = ({ diaries }: (typeof days)[number]) => diaries.map(({ id }) => id)
  return openWith(
    days.flatMap(idsOf),
    (find) => {
      const years = days.map((day) => ({ ...day, diaries: find(idsOf(day)).filter(({ blur }) => !blur) }))
      return <ShareFiveYearDiaryPage years={years.filter(({ diaries }) => diaries.length > 0)} />
    },
    '/ShareFiveYearDiaryPage',
  )
}

/** Loads the complete entries, because lists hold only outlines of them, and opens the page that shares them. */
async function openWith(
  ids: readonly string[],
  pageOf: (find: (ids: readonly string[]) => Diary[]) => ReactElement,
  pageName: string,
) {
  try {
    const found = await withLoadingCover('', () => core.diaryPieceDao.queryDiariesByIds(ids))
    const byId = new Map(found.map((diary) => [diary.id, diary]))
    const page = pageOf((wanted) => wanted.flatMap((id) => byId.get(id) ?? []))
    return await NavigationHelper.navPage(page, { pageName })
  } catch (error) {
    ToastHelper.showToast(S.loadFailedWithError(localizedErrorText(error)))
    return null
  }
}
