/*
 * The map of this folder. Its door is `AppDb.merge`: it takes over from another device's diary, which `AppDb.openCopy` has
 * opened and made whole. Of two rows the later one counts (`copy_newer_rows.ts`), also where a photo has got a new path and with
 * it a new row (`replaced_files.ts`). Where two photos have come to one name, ours takes another (`resolve_path_conflict.ts`), and where one
 * has come to two, one of them goes (`merge_duplicate_imports.ts`). Texts, and what was chosen for an entry, are joined by their
 * histories (`merge_conflicts.ts`). Four tables remember what rows can't tell:
 *
 * - `diary_known_text`: what an entry or a comment said when others could last hear of it. A row comes with the first change
 *   after that, and with a new entry, then with the time 0. It goes when a snapshot with the change has arrived where devices
 *   meet.
 * - `diary_entry_history`: how an entry or a comment has come to be, word by word. A row comes when a change is packed for
 *   others or meets one of theirs, and goes long after the entry was deleted for good. It is the only one that travels, and a
 *   device with an older version does without.
 * - `diary_known_snapshot`: which snapshots are in the diary, and of which of its states those are that it has made itself.
 *   A row comes when one is merged or has arrived, and goes as the oldest of 500, or with all others when something may be
 *   missing here.
 * - `diary_own_file`: the mark beside the diary's file. Its one row changes with each snapshot for others, and when it doesn't
 *   fit to the mark: then the diary was set back to a backup (`detect_restored_backup.ts`).
 *
 * An example. Phone, tablet and desk have the entry "Lake".
 *
 * 1. The phone makes it "Lake at dusk". Its `diary_known_text` now says "Lake".
 * 2. The phone syncs. Its snapshot has a history: it began with "Lake", then came " at dusk" behind it. When the snapshot has
 *    arrived, the phone's known text goes.
 * 3. The tablet has made it "The Lake" meanwhile, and hears of the phone. From its own known text it writes its own history,
 *    which began with "Lake" too, so the two are one: "The Lake at dusk", on both as soon as the phone hears of it.
 * 4. The desk was off and has stood still: it takes over the tablet's row with its history. When it hears of the phone's old
 *    snapshot afterwards, that tells it nothing new.
 */

import { setImmediate as nextTurn } from 'node:timers/promises'
import type { TableStore } from '#core/db/table_store.ts'
import { chunk } from '#core/jobs/chunk.ts'
import { writeHistoriesOfCopy } from './entry_histories.ts'
import { findChangedEntries } from './find_changed_entries.ts'
import { mergeDuplicateTags } from './merge_duplicate_tags.ts'
import { addPart, mergePart } from './merge_part.ts'
import { withAttachedDiary } from './with_attached_diary.ts'

/** Both sides may have written in each, which takes some milliseconds. */
const apartAtOnce = 5

/** How long one step takes, in milliseconds: nobody notices it, and not all of the time goes into beginnings and ends. */
const pace = 30
const [fewest, most] = [10, 1000]

/** Also those that have things in the diary, but no row of their own. */
const entries = `
  SELECT id FROM vomo_diary_piece
  UNION SELECT DISTINCT diary FROM vomo_diary_comment
  UNION SELECT DISTINCT piece_id FROM vomo_diary_piece_tag_rel
  UNION SELECT DISTINCT diary FROM diary_media WHERE diary <> ''`

/**
 * Takes over from another device's diary whatever is newer there, row by row. Nothing that only this one has goes. It
 * takes a few entries at a time, as if the device had told of no others, so that nobody who writes meanwhile has to wait.
 * Killed on the way, it goes on with the next merge. `onPart` is called after each change to the diary.
 */
export async function mergeDiary(here: TableStore, there: TableStore, onPart = () => {}): Promise<void> {
  await writeHistoriesOfCopy(there, there)
  /** Answers how long it has kept the others waiting. */
  const merge = async (work: () => unknown): Promise<number> => {
    const start = performance.now()
    work()
    onPart()
    const taken = performance.now() - start
    await nextTurn()
    return taken
  }
  await here.withLongLog(async (writeBack) =>
    withAttachedDiary(here, there, async () => {
      await merge(() => mergePart(here))
      const all = there.all<{ id: string }>(entries).map(({ id }) => id)
      for (let from = 0, size = fewest; from < all.length; ) {
        const start = performance.now()
        const { fresh, apart, others } = findChangedEntries(here, all.slice(from, from + size))
        let taken = performance.now() - start
        await nextTurn()
        if (fresh.length > 0) {
          taken = Math.max(taken, await merge(() => addPart(here, fresh) || mergePart(here, fresh)))
        }
        if (others.length > 0) taken = Math.max(taken, await merge(() => mergePart(here, others)))
        for (const some of chunk(apart, apartAtOnce)) await merge(() => mergePart(here, some))
        from += size
        size = Math.round(Math.min(Math.max((size * pace) / taken, fewest), size * 2, most))
        writeBack()
      }
    }),
  )
  await merge(() => here.transaction(() => mergeDuplicateTags(here)))
}
