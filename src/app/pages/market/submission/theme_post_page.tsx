/*
 * Fills a form with the name, author and content of a theme and posts them to the market. fieldsOf
 * takes the given link apart for the first values, and from then on the form lives in the page's
 * state. On submit the fields are trimmed and checked, the content is decoded into a theme,
 * renamed after the two text fields, encoded again and sent.
 */
import { useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { PageHelpButton } from '#app/device/page_help_button.tsx'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { acceptedByServerOrToast } from '#app/state/account/accepted_by_server_or_toast.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { useSingleRun } from '#app/widgets/use_single_run.ts'
import { SchemaHelper } from '#common/share_links/theme_and_template_links.ts'
import { S } from '#common/texts/s.ts'
import styles from './post.module.css'
import { authorField, requireSignIn, submissionError } from './submission_checks.ts'

/** Page to submit a theme to the market, where reviewers check it first. */
export function ThemePostPage({ link }: { readonly link: string }) {
  const container = useContainer()
  // The link is read only for the first render, so a later change of the prop leaves what the user
  // has typed alone.
  const [fields, setFields] = useState(() => fieldsOf(link))
  const change = (part: Partial<typeof fields>) => setFields({ ...fields, ...part })
  const post = useSingleRun(async () => {
    if (!requireSignIn(container)) return
    const [name, author, content] = [fields.name.trim(), fields.author.trim(), fields.content.trim()]
    const theme = SchemaHelper.fromThemeSchema(content)
    // The first error wins, because ?? goes on only while there is none: name and author come
    // first, then empty content, then content that can't be decoded. Empty content thus asks for
    // input instead of complaining about the format.
    const error =
      submissionError(
        { text: name, whenEmpty: S.inputThemeName, whenTooLong: S.themeNameTooLong },
        authorField(author),
      ) ??
      (content === '' ? S.inputThemeContent : undefined) ??
      (theme ? undefined : S.themeFormatError)
    // A missing theme has already set an error above. Testing it again tells TypeScript that theme
    // is defined in the lines below.
    if (error !== undefined || !theme) return ToastHelper.showToast(error ?? S.themeFormatError)
    // The name inside the content is replaced by the form's fields: "Sky" and "Ann" become "Sky
    // via Ann", whatever the pasted theme was called.
    const signed = SchemaHelper.toThemeSchema({ ...theme, name: `${name} via ${author}` })
    const sending = core.vomoNetwork.postTheme({ name, author, content: signed })
    if (await acceptedByServerOrToast(sending, S.postFailedWithError))
      ToastHelper.showToast(S.postSuccessPending)
  })
  return (
    <div className={styles.page}>
      <VomoAppBar
        title={S.postTheme}
        actions={
          <>
            <PageHelpButton name="themeMarketHelp" />
            <AppButton size="small" text={S.submitTheme} onTap={post} />
          </>
        }
      />
      <input
        className={styles.field}
        value={fields.name}
        placeholder={S.inputName}
        aria-label={S.inputName}
        onChange={({ currentTarget }) => change({ name: currentTarget.value })}
      />
      <input
        className={styles.field}
        value={fields.author}
        placeholder={S.inputAuthor}
        aria-label={S.inputAuthor}
        onChange={({ currentTarget }) => change({ author: currentTarget.value })}
      />
      <textarea
        className={`${styles.field} ${styles.link}`}
        value={fields.content}
        placeholder={S.inputThemeContent}
        aria-label={S.inputThemeContent}
        onChange={({ currentTarget }) => change({ content: currentTarget.value })}
      />
    </div>
  )
}

/**
 * Splits a theme's name into name and author. Themes from the market are called "Sky by Ann", and submitted ones "Sky via Ann".
 */
function fieldsOf(link: string) {
  const theme = SchemaHelper.fromThemeSchema(link)
  // If the link holds no readable theme, the form starts empty and the user can paste one.
  if (!theme) return { name: '', author: '', content: '' }
  // Both forms are brought to one separator first: "Sky via Ann" becomes "Sky by Ann", is split
  // into "Sky " and " Ann", and trimming removes the spaces.
  const parts = theme.name.replaceAll(' via ', ' by ').split('by')
  return { name: parts[0]?.trim() ?? '', author: parts.at(-1)?.trim() ?? '', content: link }
}
