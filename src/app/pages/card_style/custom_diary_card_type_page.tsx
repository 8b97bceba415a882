/*
 * Shows the card styles as a list of choices above sample entries drawn in the selected style. The
 * selection lives in local state and reaches the preview through a provider override, so trying a
 * style leaves the saved setting alone. Only the confirm button writes the setting and returns the
 * style to the page's opener.
 */
import { CheckIcon } from '@phosphor-icons/react/Check'
import { useMemo, useState } from 'react'
import { DiariesView } from '#app/cards/diaries_view.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { ProviderScope, useNotifier } from '#app/providers/provider_scope.tsx'
import { diaryCardTypeProvider } from '#app/state/entries/list_providers.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { ChoiceSection } from '#app/widgets/rows/choice_section.tsx'
import { type DiaryCardType, DiaryCardTypeExt } from '#common/records/entries/diary_card_type.ts'
import { testDiaries } from '#common/records/entries/sample_diary.ts'
import { S } from '#common/texts/s.ts'
import styles from './custom_diary_card_type_page.module.css'

/**
 * The order here is the order of the choices. `satisfies` makes the compiler reject a name that
 * isn't a DiaryCardType.
 */
const offered = [
  'card',
  'expandedCard',
  'timelineTop',
  'insCard',
  'magazineCard',
  'newsCard',
  'mixCard',
] as const satisfies readonly DiaryCardType[]

const padding = { top: 16, sides: 20 }

/** Lets people see each style of card before they confirm one. */
export function CustomDiaryCardTypePage({ current }: { readonly current: DiaryCardType }) {
  // `current` is only the starting value. If the prop changes later, the selection stays as it is.
  const [selected, select] = useState(current)
  const config = useNotifier(diaryConfigStateProvider)
  // The samples are created once per mount, so switching styles shows the same entries in another
  // form.
  const samples = useMemo(testDiaries, [])
  const saveAndPop = () => {
    config.choose('cardType', selected)
    NavigationHelper.pop(selected)
  }
  // The override applies only inside the preview's scope. Its key is the selected style, so each
  // choice mounts a new scope and list, and no state of the previous style's cards carries over.
  return (
    <PageScaffold
      appBar={
        <VomoAppBar
          title={S.cardStyle}
          actions={
            <IconButton label={S.confirm} onTap={saveAndPop}>
              <CheckIcon size={22} weight="bold" />
            </IconButton>
          }
        />
      }
      scrollsItself
    >
      <div className={styles.choices}>
        <ChoiceSection
          choices={offered.map((type) => ({
            value: type,
            title: DiaryCardTypeExt.title(type),
            subtitle: DiaryCardTypeExt.subtitle(type),
          }))}
          chosen={selected}
          onChosen={select}
        />
      </div>
      <div className={styles.preview}>
        <ProviderScope key={selected} overrides={[diaryCardTypeProvider.overrideWith(selected)]}>
          <DiariesView diaries={samples} diariesType="home" padding={padding} ignorePointer />
        </ProviderScope>
      </div>
    </PageScaffold>
  )
}
