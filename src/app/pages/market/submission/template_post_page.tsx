/*
 * Lets the user write a template, or start from one of their own, and sends it to the market. Name
 * and author live in React state, while the body lives in the editor's controller and is read from
 * there when needed. Opening or picking a template also records its text, which the discard check
 * compares with the editor's content. Submitting runs through the checks in order, stops at the
 * first that fails, and closes the page only after the server has accepted the template.
 */
import { BookmarkSimpleIcon } from '@phosphor-icons/react/BookmarkSimple'
import { useEffect, useRef, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { BaseQuillEditor } from '#app/editor/base_quill_editor.tsx'
import { QuillControllerContainer } from '#app/editor/editor_with_body.ts'
import { RichTextPanel } from '#app/editor/tools/rich_text_panel.tsx'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { acceptedByServerOrToast } from '#app/state/account/accepted_by_server_or_toast.ts'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { fetchAllTemplates } from '#app/state/templates/diary_template_list.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { useConfirmDiscard } from '#app/widgets/dialogs/confirm_discard.ts'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { showActionSheet } from '#app/widgets/sheets/action_sheet.tsx'
import { useSingleRun } from '#app/widgets/use_single_run.ts'
import type { DiaryTemplateData } from '#common/tables/template_table.ts'
import { S } from '#common/texts/s.ts'
import styles from './post.module.css'
import { authorField, requireSignIn, submissionError } from './submission_checks.ts'

/** Page to submit a template to the market, where reviewers check it first. */
export function TemplatePostPage({ template }: { readonly template: DiaryTemplateData | undefined }) {
  const { layer } = useLayer()
  const container = useContainer()
  const email = useWatch(diaryUserStateProvider, (user) => user.email)
  // Takes the part before the @, so an email that begins with `mila@` gives `mila`. The operator
  // must be `||`, not `??`: without an email the split gives an empty string, which has to fall
  // through to the anonymous name.
  const defaultAuthor = email.split('@')[0]?.trim() || S.anonymousUser
  // The initializer function makes one controller for the lifetime of the page. A later change of
  // the `template` prop doesn't reach the editor.
  const [editor] = useState(() => new QuillControllerContainer(template?.template ?? ''))
  useEffect(() => () => editor.dispose(), [editor])
  const [name, setName] = useState(template?.title ?? '')
  // Stays empty when the page opens without a template, so that the placeholder shows. Picking a
  // template fills it in later.
  const [author, setAuthor] = useState(template ? defaultAuthor : '')

  /**
   * Text of the user's own template that was opened or picked. That text is already saved, so leaving the page with it needs no
   * confirmation.
   */
  const savedText = useRef(template?.template ?? '')
  // Only the body counts: a changed name or author alone doesn't ask for confirmation, and neither
  // does an empty editor.
  useConfirmDiscard(() => editor.hasContent && editor.jsonContent !== savedText.current)

  const applyTemplate = ({ title, template: body }: DiaryTemplateData) => {
    setName(title)
    editor.replaceContent(body)
    // Must come after `replaceContent`. Read earlier, it would record the previous text, and the
    // picked template would count as unsaved. It takes the editor's own output instead of `body`,
    // because that is what the discard check compares.
    savedText.current = editor.jsonContent
    // Picking always replaces the name, but keeps an author that the user has already typed.
    // Spaces alone count as no author.
    if (author.trim() === '') setAuthor(defaultAuthor)
  }
  const pick = useSingleRun(async () => {
    const templates = await fetchAllTemplates()
    if (templates.length === 0) return ToastHelper.showToast(S.noLocalTemplates)
    await showActionSheet({
      pageName: '/TemplatePickerView',
      sections: [templates.map((each) => ({ title: each.title, run: () => applyTemplate(each) }))],
    })
  })
  const post = useSingleRun(async () => {
    if (!requireSignIn(container)) return
    // Trimmed before the checks, so a name of only spaces counts as empty and surrounding spaces
    // don't use up the length limit. The same trimmed values are sent.
    const submission = { name: name.trim(), author: author.trim() }
    // The name comes first: if both fields are empty, the user sees only the message about the
    // name.
    const error = submissionError(
      { text: submission.name, whenEmpty: S.inputTemplateName, whenTooLong: S.templateNameTooLong },
      authorField(submission.author),
    )
    if (error !== undefined) return ToastHelper.showToast(error)
    editor.unfocus()
    if (!editor.hasContent) return ToastHelper.showToast(S.inputTemplateContent)
    // The request starts here, and its promise is handed on so that the helper can also report a
    // failed call.
    const sending = core.vomoNetwork.postTemplate({ ...submission, content: editor.jsonContent })
    // If the server refuses, the page stays open with everything the user entered, ready for
    // another attempt.
    if (!(await acceptedByServerOrToast(sending, (reason) => `${S.submitFailed}: ${reason}`))) return
    ToastHelper.showToast(S.submitSuccessWaitReview)
    layers.close(layer, true)
  })
  return (
    <div className={styles.page}>
      <VomoAppBar
        title={S.templateContribution}
        actions={
          <>
            <IconButton label={S.template} onTap={pick}>
              <BookmarkSimpleIcon size={22} />
            </IconButton>
            <AppButton size="small" text={S.submit} onTap={post} />
          </>
        }
      />
      <input
        className={styles.field}
        value={name}
        placeholder={S.inputTemplateName}
        aria-label={S.inputTemplateName}
        onChange={({ currentTarget }) => setName(currentTarget.value)}
      />
      <input
        className={styles.field}
        value={author}
        placeholder={S.inputAuthor}
        aria-label={S.inputAuthor}
        onChange={({ currentTarget }) => setAuthor(currentTarget.value)}
      />
      <div className={`${styles.field} ${styles.paper}`}>
        <BaseQuillEditor container={editor} placeholder={S.inputTemplateContent} />
      </div>
      <RichTextPanel editor={editor} />
    </div>
  )
}
