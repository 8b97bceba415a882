/*
 * Edits the name and rich text of a new or existing template. `useStoredTemplate` owns both and
 * copies them to browser storage while the user works, and the page adds ways to fill them: from a
 * tag, from a copied link or by typing. Saving goes through the template list, and a successful
 * save closes the page. Closing removes the stored copies, so they outlast the page just when the
 * browser ends it.
 */
import { CheckIcon } from '@phosphor-icons/react/Check'
import { ClipboardTextIcon } from '@phosphor-icons/react/ClipboardText'
import { HashIcon } from '@phosphor-icons/react/Hash'
import { useEffect, useState } from 'react'
import { UnsavedWorkStorage } from '#app/bridge/unsaved_work_storage.ts'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { BaseQuillEditor } from '#app/editor/base_quill_editor.tsx'
import { QuillControllerContainer } from '#app/editor/editor_with_body.ts'
import { RichTextPanel } from '#app/editor/tools/rich_text_panel.tsx'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { diaryTemplateListProvider } from '#app/state/templates/diary_template_list.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { useConfirmDiscard } from '#app/widgets/dialogs/confirm_discard.ts'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { useSingleRun } from '#app/widgets/use_single_run.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { SchemaHelper } from '#common/share_links/theme_and_template_links.ts'
import type { DiaryTemplateData } from '#common/tables/template_table.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import styles from './templates.module.css'

/**
 * Delay in ms before changes of a template are kept in browser storage. If the browser ends the page, only the last word is
 * lost.
 */
const storeDelay = 200

/**
 * Name and text of the template that is being edited. Both are also kept in browser storage, in case the browser ends the page.
 */
function useStoredTemplate(template: DiaryTemplateData | undefined) {
  // Each template has its own two entries, so unsaved work on one doesn't show up in another. The
  // template with id 7 uses "template body 7". New templates have no id yet and share one pair.
  const body = `template body ${template?.id ?? ''}`
  const name = `template name ${template?.id ?? ''}`
  // The initializer runs once, so the editor, its timer and the functions around them stay the
  // same through all renders. The effect below relies on this: a new editor for each render would
  // lose the text.
  const [{ editor, store, stop }] = useState(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const stop = () => {
      clearTimeout(timer)
      // Must be reset, since `??=` in `onChange` starts no timer as long as an old one is set.
      timer = undefined
    }
    const store = () => {
      // Cancels a pending timer if the call comes from `visibilitychange`, as the changes are
      // stored right now.
      stop()
      const changed = editor.takeChanges()
      if (changed !== undefined) UnsavedWorkStorage.set(body, changed)
    }
    const onChange = () => {
      // Further changes don't postpone a running timer, so text is stored even while somebody
      // types without a pause. Changes at 0, 50 and 150 ms are stored together at about 200 ms,
      // and one at 250 ms starts the next timer, which ends at about 450 ms.
      timer ??= setTimeout(store, storeDelay)
    }
    // Unsaved work from last time wins over the saved template.
    const text = UnsavedWorkStorage.get(body) ?? template?.template ?? ''
    const editor = new QuillControllerContainer(text, { onChange })
    return { editor, store, stop }
  })
  useEffect(() => {
    // Stores unsaved changes when the page is hidden. The browser sends `visibilitychange` also when the page is closed.
    document.addEventListener('visibilitychange', store)
    // Stopping the timer matters here: if it fired later, it would use a disposed editor and could
    // store the text again after its removal below.
    return () => {
      document.removeEventListener('visibilitychange', store)
      stop()
      editor.dispose()
    }
  }, [editor, store, stop])
  // A stored name wins even if it's empty, because `??` skips just null and undefined.
  const [title, setTitle] = useState(() => UnsavedWorkStorage.get(name) ?? template?.title ?? '')
  // Runs when the page is closed within the app, whether saved or discarded. If the browser ends
  // the page, React runs no cleanup, and the entries stay for the next visit.
  useEffect(() => () => [body, name].forEach(UnsavedWorkStorage.remove), [body, name])
  const rename = (title: string) => {
    setTitle(title)
    // Stored at once, without the delay that the body has.
    UnsavedWorkStorage.set(name, title)
  }
  return [editor, title, rename] as const
}

/** Page to edit a template. The template is saved only when the user taps the check mark. */
export function TemplateEditPage({ template }: { readonly template: DiaryTemplateData | undefined }) {
  const { layer } = useLayer()
  const list = useNotifier(diaryTemplateListProvider)
  const [editor, title, setTitle] = useStoredTemplate(template)
  // Compares with the saved template and not with the text at opening, so work restored from
  // browser storage still counts as unsaved.
  useConfirmDiscard(
    () => title !== (template?.title ?? '') || editor.jsonContent !== (template?.template ?? ''),
  )

  const nameAfterTag = async () => {
    const tag = await NavigationHelper.selectOneTag()
    // Replaces the whole name. Without a chosen tag, it stays as it was.
    if (tag) setTitle(TagMapper.fullTag(tag))
  }
  const importCopied = async () => {
    const copied = SchemaHelper.fromTemplateSchema(await ClipboardHelper.readContent())
    // If the clipboard holds no template, nothing changes. Otherwise both the name and the content
    // are replaced.
    if (!copied) return
    setTitle(copied.name)
    editor.replaceContent(copied.content)
    ToastHelper.showToast(S.templateImportSuccess)
  }
  const save = useSingleRun(async () => {
    editor.unfocus()
    const name = title.trim()
    if (name === '' || !editor.hasContent) {
      ToastHelper.showToast(S.templateTitleOrContentEmptyHint)
      return
    }
    const body = editor.jsonContent
    // An update copies the template first, so fields that can't be edited here, such as the id,
    // are kept.
    const isSaved = await (template
      ? list.updateTemplate({ ...template, title: name, template: body, updateTime: now() })
      : list.addTemplate(name, body))
    // After a failed save, the page stays open with everything that was entered. It closes its own
    // layer, which needn't be the top one after the wait.
    if (isSaved) layers.close(layer)
  })
  const bar = (
    <VomoAppBar
      title={S.editTemplate}
      actions={
        <>
          <IconButton label={S.pasteLink} onTap={() => void importCopied()}>
            <ClipboardTextIcon size={22} />
          </IconButton>
          <IconButton label={S.save} onTap={save}>
            <CheckIcon size={22} />
          </IconButton>
        </>
      }
    />
  )
  return (
    <PageScaffold appBar={bar} scrollsItself isPaper>
      <div className={styles.name}>
        <input
          value={title}
          placeholder={S.editTemplateTitleHint}
          aria-label={S.editTemplateTitleHint}
          // biome-ignore lint/a11y/noAutofocus: the name is the first thing to enter
          autoFocus
          onChange={({ currentTarget }) => setTitle(currentTarget.value)}
        />
        <IconButton label={S.tags} onTap={() => void nameAfterTag()}>
          <HashIcon size={22} />
        </IconButton>
      </div>
      <div className={styles.paper}>
        <BaseQuillEditor container={editor} placeholder={S.editTemplateContentHint} />
      </div>
      <RichTextPanel editor={editor} />
    </PageScaffold>
  )
}
