import { PencilSimpleIcon } from '@phosphor-icons/react/PencilSimple'
import { PlusIcon } from '@phosphor-icons/react/Plus'
import { QuestionIcon } from '@phosphor-icons/react/Question'
import { useRef } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import {
  customDividersProvider,
  dividerTemplateListProvider,
  maxCustomDividers,
} from '#app/state/dividers/custom_dividers.ts'
import { AppCircleSecondaryView, AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import type { DividerTemplateModel } from '#common/records/dividers/divider_template_model.ts'
import { S } from '#common/texts/s.ts'
import { builtInDividers } from './built_in_dividers.ts'
import { chooseDividerToDelete } from './choose_divider_to_delete.tsx'
import { DividerOption } from './divider_option.tsx'
import styles from './dividers.module.css'

/** Sheet to choose a divider. It returns the divider that the user taps or types. */
export function DividerSelector() {
  const field = useRef<HTMLInputElement>(null)
  const templates = useNotifier(dividerTemplateListProvider)
  const own = useWatch(customDividersProvider)
  const typedText = () => field.current?.value.trim() ?? ''

  const saveAsTemplate = async () => {
    const content = typedText()
    if (content === '') return ToastHelper.showToast(S.customDividerContent)
    const result = await templates.addTemplate(content)
    if (result === 'added' && field.current) field.current.value = ''
    const message = {
      added: S.saveTemplateSuccess,
      exists: S.dividerTemplateExists,
      full: S.maxCustomDividerTemplates(maxCustomDividers),
      failed: undefined,
    }[result]
    if (message) ToastHelper.showToast(message)
  }
  const insert = () => {
    if (typedText() !== '') NavigationHelper.pop(typedText())
    else field.current?.focus()
  }
  const askToDelete = async (divider: DividerTemplateModel) => {
    const isConfirmed = await NavigationHelper.showWarn({
      title: S.deleteDividerTemplate,
      content: S.deleteDividerTemplateConfirm,
      confirm: S.delete,
    })
    if (isConfirmed) await templates.deleteTemplate(divider)
  }
  return (
    <div className={styles.selector}>
      <ScreenReaderTitle text={S.divider} />
      <div className={styles.bar}>
        <AppCircleSecondaryView icon={QuestionIcon} label={S.dividerGuide} onTap={showHelp} />
        {own.length > 0 && (
          <AppCircleSecondaryView
            icon={PencilSimpleIcon}
            label={S.manageCustomDividers}
            onTap={chooseDividerToDelete}
          />
        )}
        <input
          ref={field}
          className={styles.field}
          placeholder={S.customDividerContent}
          aria-label={S.customDividerContent}
          enterKeyHint="done"
          onKeyDown={onEnter(({ currentTarget }) => currentTarget.blur())}
        />
        <AppCircleSecondaryView icon={PlusIcon} label={S.add} onTap={saveAsTemplate} />
        <AppConfirmView onTap={insert} />
      </div>
      <div className={styles.rows} {...scrollableByKeys}>
        {own.map((divider) => (
          <DividerOption
            key={divider.id}
            content={divider.content}
            isOwn
            onLongPress={() => askToDelete(divider)}
          />
        ))}
        {builtInDividers.map((content) => (
          <DividerOption key={content} content={content} />
        ))}
      </div>
    </div>
  )
}

function showHelp(): void {
  void NavigationHelper.showGotWarn({ title: S.dividerGuide, content: S.dividerGuideDesc })
}
