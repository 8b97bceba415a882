/*
 * Shows the user's own emojis as chips and passes each change to one notifier. The page keeps no
 * copy of the list; it watches the provider and renders again when the list changes.
 */
import styles from '#app/pages/moods/moods.module.css'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import {
  emojisProvider,
  proConfigStateProvider,
} from '#app/state/preferences/lock_settings_moods_and_places.ts'
import { DeleteChip } from '#app/widgets/chips/delete_chip.tsx'
import { InputView } from '#app/widgets/fields/bottom_input_bar/input_view.tsx'
import { ReorderableItem, ReorderableList } from '#app/widgets/lists/reorderable_list.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { S } from '#common/texts/s.ts'

/** Page with the user's own emojis, which can be added, deleted and reordered. */
export function MoodManagerPage() {
  // `reorderEmoji` and `addEmoji` are handed over below as bare functions, so they have to work
  // without being called on `config`.
  const config = useNotifier(proConfigStateProvider)
  // Each emoji is both the React key and the id for reordering, so the list must not contain
  // duplicates.
  const emojis = useWatch(emojisProvider)
  return (
    <PageScaffold appBar={<VomoAppBar title={S.mood} />} scrollsItself>
      <div className={styles.chips}>
        <ReorderableList ids={emojis} onMove={config.reorderEmoji}>
          {emojis.map((emoji) => (
            <ReorderableItem key={emoji} id={emoji}>
              <DeleteChip text={emoji} onDelete={() => config.removeEmoji(emoji)} />
            </ReorderableItem>
          ))}
        </ReorderableList>
      </div>
      <InputView hint={S.inputEmoji} maxLength={1} onSubmit={config.addEmoji} />
    </PageScaffold>
  )
}
