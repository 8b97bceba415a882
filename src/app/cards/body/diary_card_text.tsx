import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { DiariesType } from '#common/records/entry_lists/pages_with_entry_cards.ts'
import { type BodyLine, hasVisibleLines } from './body_lines.ts'
import { isLongBody, plainText } from './body_text.ts'
import { CollapsibleText } from './collapsible_text.tsx'
import { expandedDiaryViewModelProvider } from './expanded_diary_view_model.ts'
import { FormattedBody } from './formatted_body.tsx'
import { PlainText } from './plain_text.tsx'
import { withToggledTodo } from './with_toggled_todo.ts'

/** The text of a card's entry, or only its beginning if the user prefers short cards. */
export function DiaryCardText() {
  const diary = useCard().diary
  const { id, event, medias } = diary
  const type = useCard().diariesType
  const prefersShortCards = useWatch(diaryConfigStateProvider, (config) => config.simpleDiaryEvent)
  const keepsStyles = useWatch(diaryConfigStateProvider, (config) => config.foldDiaryWithStyle)
  const isExpanded = useWatch(expandedDiaryViewModelProvider, (ids) => ids.has(id))

  const cache = useNotifier(diaryCacheProvider)
  const toggle = (line: BodyLine) => void cache.change(diary, { event: withToggledTodo(event, line) }, event)

  if (!hasVisibleLines(event)) return null
  const isShort = prefersShortCards && !DiariesType.showAllImage(type)
  const text =
    isShort && !keepsStyles && !isExpanded ? (
      <PlainText text={plainText(event)} />
    ) : (
      <FormattedBody
        body={event}
        medias={medias}
        onTick={type === 'share' || type === 'trash' ? undefined : toggle}
      />
    )
  if (!isShort || !isLongBody(event)) return text
  return (
    <CollapsibleText id={id} hasFormats={keepsStyles}>
      {text}
    </CollapsibleText>
  )
}
