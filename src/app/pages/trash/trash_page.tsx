import { TrashIcon } from '@phosphor-icons/react/Trash'
import { DiariesView } from '#app/cards/diaries_view.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { trashDiaryProvider } from '#app/state/trash/trash_diary.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { TrashPlaceholder } from '#app/widgets/empty_page_drawings/trash_placeholder.tsx'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { S } from '#common/texts/s.ts'
import styles from './trash_page.module.css'

const padding = { top: 16, sides: 20 }

/** Page with the deleted entries. The user can restore them or delete them for good. */
export function TrashPage() {
  const answer = useWatch(trashDiaryProvider)
  const trash = useNotifier(trashDiaryProvider)
  const clear = async () => {
    if (await NavigationHelper.showWarn({ title: S.tip, content: S.clearRecycleBinHint })) {
      await trash.clearAllDiary()
    }
  }
  const bar = (
    <VomoAppBar
      title={`${S.recycleBin}(${S.experimental})`}
      actions={
        <IconButton label={S.clear} onTap={() => void clear()}>
          <TrashIcon size={22} />
        </IconButton>
      }
    />
  )
  return (
    <PageScaffold appBar={bar} scrollsItself>
      <div className={styles.list}>
        <QueryView answer={answer} nothing={<TrashPlaceholder />} onRetry={() => void trash.refresh()}>
          {(diaries) => (
            <DiariesView diaries={diaries} diariesType="trash" cardType="card" padding={padding} />
          )}
        </QueryView>
      </div>
    </PageScaffold>
  )
}
