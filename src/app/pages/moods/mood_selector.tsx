/*
 * Offers moods in four tabs: the recently used ones, the user's emojis and two built-in sets.
 * Whichever tab a mood comes from, it goes through `choose`, which records it as recently used and
 * closes the dialog with the mood as the result. The tab bar and the pages share one `tab` state,
 * so they move together. The typed text is shared as well: the field edits it, and the emoji page
 * filters by it.
 */
import { EraserIcon } from '@phosphor-icons/react/Eraser'
import { GearSixIcon } from '@phosphor-icons/react/GearSix'
import { SmileyIcon } from '@phosphor-icons/react/Smiley'
import { useState } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { recentEmojiManagerProvider } from '#app/state/moods/recent_emoji_manager.ts'
import { emojisProvider } from '#app/state/preferences/lock_settings_moods_and_places.ts'
import { AppCirclePrimaryButton, AppCircleSecondaryView } from '#app/widgets/buttons/app_circle_button.tsx'
import { TabPages } from '#app/widgets/page/tab_pages.tsx'
import { VomoTabBar } from '#app/widgets/page/tabs_within_page.tsx'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/mood_image_paths.ts'
import { S } from '#common/texts/s.ts'
import { MoodGrid } from './mood_grid.tsx'
import styles from './moods.module.css'
import { AddEmojiField } from './own_emojis/add_emoji_field.tsx'

export const moodSelectorPageName = '/emojiSelector'

/**
 * Position of the emoji page in both `tabs` and `pages`, which have to keep the same order. If the
 * tabs are rearranged, this number must change too, or the text field appears beside the wrong
 * page.
 */
const emojiTab = 1

/** Lets the user choose a mood. Returns an empty string if the user chooses none. */
export function MoodSelector() {
  const recents = useNotifier(recentEmojiManagerProvider)
  // This affects only the first render, because `useState` ignores later initial values. Removing
  // the last recent mood therefore doesn't switch the tab.
  const hasRecents = useWatch(recentEmojiManagerProvider).length > 0
  // Opens the tab with the emojis if there are no recently used moods yet.
  const [tab, setTab] = useState(hasRecents ? 0 : emojiTab)
  // Kept here because AddEmojiField is unmounted on the other tabs. That way, a typed emoji is
  // still there when the user comes back.
  const [typed, setTyped] = useState('')
  const choose = (mood: string) => {
    recents.addEmoji(mood)
    NavigationHelper.dismissTopDialog(moodSelectorPageName, mood)
  }
  return (
    <div className={styles.selector}>
      <ScreenReaderTitle text={S.mood} />
      <div className={styles.actions}>
        <AppCircleSecondaryView icon={EraserIcon} label={S.clear} onTap={() => choose('')} />
        {tab === emojiTab && <AddEmojiField text={typed} onChanged={setTyped} />}
        <AppCirclePrimaryButton icon={SmileyIcon} label={S.manage} onTap={NavigationHelper.goEmoji} />
        <AppCirclePrimaryButton
          icon={GearSixIcon}
          label={S.settings}
          onTap={() => void NavigationHelper.goUISettings(3)}
        />
      </div>
      <VomoTabBar
        tabs={[S.recentlyUsed, 'Emoji', S.mapleMood, S.greenCalvorinMood]}
        selected={tab}
        onSelect={setTab}
      />
      <TabPages
        pages={[
          <Recents key="recent" onChoose={choose} />,
          <Emojis key="emoji" typed={typed} onChoose={choose} />,
          <MoodGrid key="maple" moods={Object.values(VomoMapleEmoji)} onChoose={choose} />,
          <MoodGrid key="calvorin" moods={Object.values(VomoEmoji)} onChoose={choose} />,
        ]}
        selected={tab}
        onSelect={setTab}
      />
    </div>
  )
}

interface PageProps {
  readonly onChoose: (mood: string) => void
}

/** Shows the recently used moods. A long press removes one from the list. */
function Recents({ onChoose }: PageProps) {
  const recents = useNotifier(recentEmojiManagerProvider)
  const moods = useWatch(recentEmojiManagerProvider)
  if (moods.length === 0) return <p className={styles.empty}>{S.noRecentEmojis}</p>
  // The other tabs pass no `onLongPress`, so moods can be removed only here. The list is watched,
  // so the grid follows a removal, and the hint above replaces it once the list is empty.
  return <MoodGrid moods={moods} onChoose={onChoose} onLongPress={(mood) => recents.removeEmoji(mood)} />
}

/** Shows the user's own emojis. If the emoji in the text field is one of them, only that one is shown. */
function Emojis({ typed, onChoose }: PageProps & { readonly typed: string }) {
  const emojis = useWatch(emojisProvider)
  // With the emojis 😀 and 😢, typing 😢 leaves only 😢, while typing 🎉 still shows both.
  return <MoodGrid moods={emojis.includes(typed) ? [typed] : emojis} onChoose={onChoose} />
}
