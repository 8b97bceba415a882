/*
 * Draws a market template as a card with name, author and a preview button, which opens the full
 * content in a bottom sheet. The card itself doesn't know what else can be done with the template:
 * the market page passes a button to add it as children, the review page those to approve and
 * reject it.
 */
import type { ReactNode } from 'react'
import { FormattedBody } from '#app/cards/body/formatted_body.tsx'
import { useLayer } from '#app/layers/layer_context.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import type { MarketTemplate } from '#common/records/markets/market_template.ts'
import { S } from '#common/texts/s.ts'
import styles from './market.module.css'

interface Props {
  readonly template: MarketTemplate
  /** More buttons for the template, beside the one that opens its preview. */
  readonly children: ReactNode
}

export function TemplateCard({ template, children }: Props) {
  const preview = () =>
    NavigationHelper.showBottomDialog(<TemplatePreviewSheet template={template} />, { showDragHandle: true })
  return (
    <article className={styles.template}>
      <h2 className={styles.title}>{template.name}</h2>
      <div className={styles.facts}>
        <span className={styles.author}>{S.byAuthor(template.author)}</span>
        <AppButton size="small" look="secondary" text={S.preview} onTap={() => void preview()} />
        {children}
      </div>
    </article>
  )
}

function TemplatePreviewSheet({ template: { name, author, content } }: Pick<Props, 'template'>) {
  // The heading below carries this id and the section refers to it, so screen readers announce the
  // sheet by the template's name. Without the id on the heading, the reference would point to
  // nothing.
  const { titleId } = useLayer()
  return (
    <section className={styles.sheet} aria-labelledby={titleId}>
      <h2 id={titleId} className={styles.title}>
        {name}
      </h2>
      <p className={styles.author}>{S.byAuthor(author)}</p>
      <div className={styles.body}>
        <FormattedBody body={content} medias={[]} />
      </div>
      <AppButton text={S.close} onTap={() => NavigationHelper.pop()} />
    </section>
  )
}
