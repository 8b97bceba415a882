import { PlusIcon } from '@phosphor-icons/react/Plus'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryTemplateListProvider } from '#app/state/templates/diary_template_list.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { S } from '#common/texts/s.ts'
import styles from './templates.module.css'

export const templateSelectorPageName = '/templateSelector'

/** Lets the user choose an entry template. A tap returns the template. */
export function TemplateSelectorDialog() {
  const answer = useWatch(diaryTemplateListProvider)
  const list = useNotifier(diaryTemplateListProvider)
  return (
    <div className={styles.selector} {...scrollableByKeys}>
      <ScreenReaderTitle text={S.template} />
      <QueryView answer={answer} nothing={<NoTemplates />} onRetry={() => void list.refresh()}>
        {(templates) => (
          <>
            <h2 className={styles.caption}>{S.template}</h2>
            <div className={styles.chips}>
              {templates.map((template) => (
                <button
                  key={template.id}
                  type="button"
                  className={styles.chip}
                  onClick={() => NavigationHelper.dismissTopDialog(templateSelectorPageName, template)}
                >
                  <span className={styles.twoLines}>{template.title}</span>
                </button>
              ))}
            </div>
          </>
        )}
      </QueryView>
    </div>
  )
}

function NoTemplates() {
  return (
    <>
      <div className={styles.tipBar}>
        <h2>{S.tip}</h2>
        <IconButton label={S.add} onTap={NavigationHelper.goTemplatePage}>
          <PlusIcon size={22} />
        </IconButton>
      </div>
      <p className={styles.tip}>{S.templateTips}</p>
    </>
  )
}
