import { setImmediate as nextTurn } from 'node:timers/promises'
import type { AppDb } from '#core/db/app_db.ts'
import { slices } from '#core/jobs/slices.ts'
import { beside } from './beside.ts'
import { entriesWithNews } from './entries_with_news.ts'
import { writeHistoriesOfCopy } from './entry_histories.ts'
import { joinTags } from './join_tags.ts'
import { mergePart } from './merge_part.ts'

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
export async function mergeDiary(here: AppDb, there: AppDb, onPart = () => {}): Promise<void> {
  await writeHistoriesOfCopy(there, there)
  /** Answers how long it has kept the others waiting. */
  const merge = async (work: () => void): Promise<number> => {
    const start = performance.now()
    work()
    onPart()
    const taken = performance.now() - start
    await nextTurn()
    return taken
  }
  await here.withLongLog(async (writeBack) =>
    beside(here, there, async () => {
      await merge(() => mergePart(here))
      const all = there.all<{ id: string }>(entries).map(({ id }) => id)
      for (let from = 0, size = fewest; from < all.length; ) {
        const start = performance.now()
        const { apart, others } = entriesWithNews(here, all.slice(from, from + size))
        let taken = performance.now() - start
        await nextTurn()
        if (others.length > 0) taken = Math.max(taken, await merge(() => mergePart(here, others)))
        for (const some of slices(apart, apartAtOnce)) await merge(() => mergePart(here, some))
        from += size
        size = Math.round(Math.min(Math.max((size * pace) / taken, fewest), size * 2, most))
        writeBack()
      }
    }),
  )
  await merge(() => here.transaction(() => joinTags(here)))
}
