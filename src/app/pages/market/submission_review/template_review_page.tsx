/*
 * Shows the templates that wait for a decision, each with a button to approve and one to reject
 * it. Both buttons end in the same review function, which asks, sends, reports and then takes the
 * template out of the 'waiting' provider that the list also uses.
 */
import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import styles from '#app/pages/market/market.module.css'
import { MarketList } from '#app/pages/market/market_list.tsx'
import { TemplateCard } from '#app/pages/market/template_card.tsx'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { templateMarketProvider } from '#app/state/markets/theme_and_template_markets.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { S } from '#common/texts/s.ts'
import { confirmAndSendReview } from './confirm_and_send_review.ts'

/** Page on which reviewers approve or reject submitted templates. */
export function TemplateReviewPage() {
  const waiting = useNotifier(templateMarketProvider('waiting'))
  const review = async (uid: string, pass: boolean) => {
    // The request is passed as a function, so it starts only once the reviewer has confirmed the
    // question.
    const isDone = await confirmAndSendReview(pass ? S.approveTemplateConfirm : S.rejectTemplateConfirm, () =>
      core.vomoNetwork.updateTemplateReviewStatus(uid, pass),
    )
    // False means that the reviewer declined or that the server didn't accept the decision. In
    // both cases the template stays listed and can be decided later.
    if (!isDone) return
    ToastHelper.showToast(pass ? S.approved : S.rejected)
    // Takes the decided template out locally, without loading the whole list again.
    waiting.remove(uid)
  }
  return (
    <PageScaffold appBar={<VomoAppBar title={S.templateReview} />} scrollsItself>
      <div className={styles.rest}>
        <MarketList
          provider={templateMarketProvider('waiting')}
          nothing={<p className={styles.nothing}>{S.noPendingTemplates}</p>}
        >
          {(templates) =>
            templates.map((template) => (
              <TemplateCard key={template.uid} template={template}>
                <AppButton size="small" text={S.approve} onTap={() => void review(template.uid, true)} />
                <AppButton
                  size="small"
                  look="secondary"
                  text={S.reject}
                  onTap={() => void review(template.uid, false)}
                />
              </TemplateCard>
            ))
          }
        </MarketList>
      </div>
    </PageScaffold>
  )
}
