/*
 * Lists the approved templates, filters them by a search word and lets the user add them to their
 * own. The page keeps only the word; the templates come from the market provider, which is
 * refreshed by hand or after a contribution. Each card's AddButton watches the user's own template
 * list, so it changes to a label once the template is in there. Reviewers also get a button that
 * leads to the waiting submissions.
 */
import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { PaperPlaneTiltIcon } from '@phosphor-icons/react/PaperPlaneTilt'
import { SealCheckIcon } from '@phosphor-icons/react/SealCheck'
import { useState } from 'react'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { useCanReviewMarketSubmissions } from '#app/state/account/use_can_review_market_submissions.ts'
import { templateMarketProvider } from '#app/state/markets/theme_and_template_markets.ts'
import { diaryTemplateListProvider } from '#app/state/templates/diary_template_list.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { PillTextField } from '#app/widgets/fields/pill_text_field.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import type { MarketTemplate } from '#common/records/markets/market_template.ts'
import { S } from '#common/texts/s.ts'
import styles from './market.module.css'
import { MarketList } from './market_list.tsx'
import { TemplateReviewPage } from './submission_review/template_review_page.tsx'
import { TemplateCard } from './template_card.tsx'

/** Market page with entry templates shared by other users. */
export function TemplateMarketPage() {
  const market = useNotifier(templateMarketProvider('approved'))
  const [word, setWord] = useState('')
  const post = async () => {
    // Reloads only if the posting page answers with a truthy result. Leaving it without one keeps
    // the list as it is.
    if (await NavigationHelper.goTemplatePost()) await market.refresh()
  }
  const bar = (
    <VomoAppBar
      title={S.templateMarket}
      actions={
        <>
          <IconButton label={S.templateContribution} onTap={() => void post()}>
            <PaperPlaneTiltIcon size={22} />
          </IconButton>
          <IconButton label={S.retryAction} onTap={() => void market.refresh()}>
            <ArrowsClockwiseIcon size={22} />
          </IconButton>
          <ReviewButton />
        </>
      }
    />
  )
  // Matches upper and lower case exactly, so "Sk" finds "Sky" but "sk" doesn't. The empty word is
  // contained in every text and therefore shows all templates.
  const isFound = ({ name, author }: MarketTemplate) => name.includes(word) || author.includes(word)
  return (
    <PageScaffold appBar={bar} scrollsItself>
      <div className={styles.search}>
        <PillTextField
          hint={S.templateSearchHint}
          enterKeyHint="search"
          onChange={({ currentTarget }) => setWord(currentTarget.value.trim())}
        />
      </div>
      <div className={styles.rest}>
        <MarketList provider={templateMarketProvider('approved')} nothing={<Nothing />}>
          {(templates) => {
            // The search runs over the templates that are already here and sends no request while
            // the user types.
            const found = templates.filter(isFound)
            // MarketList gets the same element for a list without templates. This case is
            // different: there are templates, but none matches the word.
            return found.length === 0 ? (
              <Nothing />
            ) : (
              found.map((template) => (
                <TemplateCard key={template.uid} template={template}>
                  <AddButton template={template} />
                </TemplateCard>
              ))
            )
          }}
        </MarketList>
      </div>
    </PageScaffold>
  )
}

const Nothing = () => <p className={styles.nothing}>{S.noPendingTemplates}</p>

/**
 * The link between a market template and the user's copy is the id: add stores the copy under the
 * market's uid, and isAdded looks for that uid. If the copy got an id of its own, the button would
 * keep offering to add it.
 */
function AddButton({ template: { uid, name, content } }: { readonly template: MarketTemplate }) {
  const own = useNotifier(diaryTemplateListProvider)
  // While the own list has no value yet, this is undefined, and the button to add is shown.
  const isAdded = useWatch(diaryTemplateListProvider, ({ value }) => value?.some(({ id }) => id === uid))
  const add = async () => {
    // The toast appears only if the list reports success. The change to the "added" label doesn't
    // depend on it, but on the watched list.
    if (await own.addTemplate(name, content, { id: uid })) ToastHelper.showToast(S.templateAddedToLocal)
  }
  return isAdded ? (
    <span className={styles.added}>{S.added}</span>
  ) : (
    <AppButton size="small" text={S.add} onTap={() => void add()} />
  )
}

/** Button that opens the submitted templates. Only reviewers see it. */
function ReviewButton() {
  const canReview = useCanReviewMarketSubmissions()
  const open = () => NavigationHelper.navPage(<TemplateReviewPage />, { pageName: '/TemplateReviewPage' })
  return (
    canReview && (
      <IconButton label={S.templateReview} onTap={() => void open()}>
        <SealCheckIcon size={22} />
      </IconButton>
    )
  )
}
