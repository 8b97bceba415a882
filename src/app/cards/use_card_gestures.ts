import type { SyntheticEvent } from 'react'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diariesTypeProvider } from '#app/state/entries/list_providers.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import { openMenu } from './menu/open_menu.tsx'
import { viewDetails } from './menu/view_details.ts'
import { useTouchedCard } from './use_touched_card.ts'

/** What a finger does with a card: a tap opens the entry, a long press shows all else. */
export function useCardGestures() {
  const touched = useTouchedCard()
  const type = useWatch(diariesTypeProvider)
  const opensDetail =
    useWatch(diaryConfigStateProvider, (config) => config.showDiaryDetail || config.simpleDiaryEvent) ||
    type === 'review'

  const read = () => void viewDetails.run(touched())
  const taps = useTaps({
    onTap: opensDetail ? read : undefined,
    onLongPress: () => void openMenu(touched()),
  })
  if (type === 'share') return {}
  return Object.fromEntries(Object.entries(taps).map(([name, handle]) => [name, unlessForControl(handle)]))
}

/** A box, a link or a button on the card keeps what is meant for it. */
function unlessForControl<Event extends SyntheticEvent>(handle: (event: Event) => void) {
  return (event: Event) => {
    if (!(event.target as Element).closest('a, button, input')) handle(event)
  }
}
