import { ExportIcon } from '@phosphor-icons/react/Export'
import { PencilSimpleIcon } from '@phosphor-icons/react/PencilSimple'
import { TrashIcon } from '@phosphor-icons/react/Trash'
import { useCallback } from 'react'
import { confirmOpeningTimeCapsule } from '#app/cards/confirm_opening_time_capsule.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryDetailProvider } from '#app/state/detail/current_entry_and_neighbours.ts'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { SwipeablePager } from '#app/widgets/lists/swipeable_pager.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import { S } from '#common/texts/s.ts'
import styles from './diary_detail_page.module.css'
import { EntryDetailView } from './entry_detail_view.tsx'

/** Page with one complete entry. Swiping leads to the previous or next entry of the list from which the page was opened. */
export function DiaryDetailPage() {
  const content = useWatch(diaryDetailProvider)
  const detail = useNotifier(diaryDetailProvider)
  const container = useContainer()
  const turnTo = useCallback(({ id }: DiaryOutline) => detail.turnTo(id), [detail])

  const remove = async () => {
    const isSure = await NavigationHelper.showWarn({
      title: S.deleteDiaryConfirm,
      confirm: S.delete,
      cancel: S.cancel,
    })
    if (isSure && !detail.deleteCurrentDiary()) NavigationHelper.pop()
  }
  const edit = () => {
    const diary = container.read(diaryCacheProvider).get(content?.id ?? '')
    if (!diary) return
    const open = () => NavigationHelper.openEditor({ diary })
    void (content?.unsealed.includes(diary.id) ? open() : confirmOpeningTimeCapsule(diary, open))
  }
  const comment = () => {
    if (content) void NavigationHelper.addOrEditComment(content.id)
  }
  const bar = (
    <VomoAppBar
      actions={
        <IconButton label={S.delete} onTap={() => void remove()}>
          <TrashIcon size={22} />
        </IconButton>
      }
    />
  )
  return (
    <PageScaffold appBar={bar} scrollsItself isPaper>
      <ScreenReaderTitle text={S.detailPage} />
      <div className={styles.pages}>
        {content && (
          <SwipeablePager items={content.diaries} current={content.id} onTurn={turnTo}>
            {(diary) => <EntryDetailView outline={diary} isUnsealed={content.unsealed.includes(diary.id)} />}
          </SwipeablePager>
        )}
      </div>
      <div className={styles.bar}>
        <button type="button" className={styles.comment} onClick={comment}>
          {S.comment}
        </button>
        <IconButton label={S.edit} onTap={edit}>
          <PencilSimpleIcon size={22} />
        </IconButton>
        <IconButton label={S.share} onTap={() => content && void NavigationHelper.goShare([content.id])}>
          <ExportIcon size={22} />
        </IconButton>
      </div>
    </PageScaffold>
  )
}
