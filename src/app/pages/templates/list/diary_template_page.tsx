/*
 * Connects the stored list of templates with the views that show it. `QueryView` receives the
 * provider's current answer and passes the templates on to the reorderable list, or shows a tip if
 * there are none. Retrying and moving go to the notifier of the same provider, and the page keeps
 * no copy of the list.
 */
import { PlusIcon } from '@phosphor-icons/react/Plus'
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import styles from '#app/pages/templates/templates.module.css'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryTemplateListProvider } from '#app/state/templates/diary_template_list.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { ThemeOrTemplateMarketButton } from '#app/widgets/buttons/theme_or_template_market_button.tsx'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { ReorderableList } from '#app/widgets/lists/reorderable_list.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { S } from '#common/texts/s.ts'
import { DiaryTemplateView } from './diary_template_view.tsx'

/** Page with the user's entry templates, which can be edited, reordered and shared. */
export function DiaryTemplatePage() {
  const answer = useWatch(diaryTemplateListProvider)
  // The same provider as above, but here for its methods, which change or reload the list.
  const list = useNotifier(diaryTemplateListProvider)
  const bar = (
    <VomoAppBar
      title={S.template}
      actions={
        <>
          <IconButton label={S.add} onTap={NavigationHelper.goTemplateEditPage}>
            <PlusIcon size={22} />
          </IconButton>
          <PageHelpButton name="templateHelp" />
        </>
      }
    />
  )
  // The ids and the rows come from the same array and must keep the same order. Each
  // `DiaryTemplateView` gives its template's id to its `ReorderableItem`, which has to match an
  // entry in `ids`. The link to the market stands outside `QueryView`, so it doesn't depend on the
  // list's answer.
  return (
    <PageScaffold appBar={bar}>
      <ThemeOrTemplateMarketButton text={S.templateMarket} onTap={NavigationHelper.goTemplateMarket} />
      <QueryView
        answer={answer}
        nothing={<p className={styles.tips}>{S.templateTips}</p>}
        onRetry={() => void list.refresh()}
      >
        {(templates) => (
          <ReorderableList
            ids={templates.map(({ id }) => id)}
            onMove={(from, to) => void list.reorderTemplates(from, to)}
          >
            {templates.map((template) => (
              <DiaryTemplateView key={template.id} template={template} />
            ))}
          </ReorderableList>
        )}
      </QueryView>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
