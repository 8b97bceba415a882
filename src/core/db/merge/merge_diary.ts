import { setImmediate as nextTurn } from 'node:timers/promises'
import type { AppDb } from '#core/db/app_db.ts'
import { entriesWithNews } from './entries_with_news.ts'
import { writeHistoriesOfCopy } from './entry_histories.ts'
import { joinTags } from './join_tags.ts'
import { mergePart } from './merge_part.ts'
import { slices } from './slices.ts'

const entriesAtOnce = 50

/** Both sides may have written in each, which takes some milliseconds. */
const apartAtOnce = 5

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
export async function mergeDiary(here: AppDb, there: AppDb, onPart = () => {}): Promise<void> {
  await writeHistoriesOfCopy(there, there)
  const merge = async (work: () => void) => {
    work()
    onPart()
    await nextTurn()
  }
  await merge(() => mergePart(here, there))
  const all = there.all<{ id: string }>(entries).map(({ id }) => id)
  for (const some of slices(all, entriesAtOnce)) {
    const { apart, others } = entriesWithNews(here, there, some)
    await nextTurn()
    for (const part of [...slices(others, entriesAtOnce), ...slices(apart, apartAtOnce)]) {
      await merge(() => mergePart(here, there, part))
    }
  }
  await merge(() => here.transaction(() => joinTags(here)))
}
