/*
 * Lets the user try card styles on a preview and saves one on confirmation. The local selection
 * feeds both the preview and the mark in the list, and each tap on a choice replaces it. The
 * stored setting is touched only by the confirm button, so leaving the page in another way keeps
 * the old style.
 */
import { CheckIcon } from '@phosphor-icons/react/Check'
import { useState } from 'react'
import { EntryCardPreview } from '#app/cards/entry_card_preview.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import { DiaryCardType } from '#common/records/entries/diary_card_type.ts'
import { S } from '#common/texts/s.ts'

/**
 * The choices appear in this order. A DiaryCardType that is missing from the list can't be picked
 * here, though it may still arrive as `current`; then no choice matches until the user taps one.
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

/** Page that previews the styles for entry cards. The setting changes when the user confirms. */
export function CustomDiaryCardTypePage({ current }: { readonly current: DiaryCardType }) {
  const [selected, select] = useState(current)
  const config = useNotifier(diaryConfigStateProvider)
  // Writes the setting and also hands the style to whoever opened the page, so the opener can use
  // the result without reading the setting again.
  const saveAndPop = () => {
    config.choose('cardType', selected)
    NavigationHelper.pop(selected)
  }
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
      <EntryCardPreview cardType={selected}>
        <SingleChoiceSection
          choices={offered.map((type) => ({
            value: type,
            title: DiaryCardType.title(type),
            subtitle: DiaryCardType.subtitle(type),
          }))}
          chosen={selected}
          onChosen={select}
        />
      </EntryCardPreview>
    </PageScaffold>
  )
}
