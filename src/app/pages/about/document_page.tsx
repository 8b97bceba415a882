import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import styles from './about.module.css'

interface Props {
  readonly title: string
  /** Text of the document. Lines that begin with "# " are headings, all others paragraphs. */
  readonly text: string
}

/** Shows a text document such as the privacy policy. */
export function DocumentPage({ title, text }: Props) {
  return (
    <PageScaffold isPaper appBar={<VomoAppBar title={title} />}>
      <article className={styles.document}>
        {text
          .split('\n')
          .map((line) =>
            line.startsWith('# ') ? <h2 key={line}>{line.slice(2)}</h2> : <p key={line}>{line}</p>,
          )}
      </article>
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}
