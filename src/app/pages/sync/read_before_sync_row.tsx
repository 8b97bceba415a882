/*
 * Shows a row that opens a bottom dialog with the notes its caller passes in. The notes are plain
 * strings, and each becomes a paragraph, in the given order.
 */
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { NarrowFullWidthColons } from '#app/widgets/narrow_full_width_colons.tsx'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { S } from '#common/texts/s.ts'
import styles from './read_before_sync_row.module.css'

/** Row that opens notes which the user should read before the first sync. */
export function ReadBeforeSyncRow({ notes }: { readonly notes: readonly string[] }) {
  const show = () =>
    NavigationHelper.showBottomDialog(<Notes notes={notes} />, {
      showDragHandle: true,
      surfaceColor: true,
    })
  return (
    <AppListTile
      title={S.syncNotesTitle}
      subtitle={S.syncNotesSubtitleFirstUse}
      subtitleColor="var(--accent)"
      onTap={() => void show()}
    />
  )
}

/**
 * Each note's text is also its React key, so the notes of one list must differ from each other.
 * White space around a note is trimmed for display only, not for the key.
 */
function Notes({ notes }: { readonly notes: readonly string[] }) {
  return (
    <section className={styles.notes}>
      <ScreenReaderTitle text={S.syncNotesTitle} />
      {notes.map((note) => (
        <p key={note}>
          <NarrowFullWidthColons text={note.trim()} />
        </p>
      ))}
      <AppSafeBottomSpace />
    </section>
  )
}
