/*
 * Turns a query for entries into one SQL condition with its values and lets `foundDiaries` read
 * the matching entries. Words can't be compared in SQL here, so they are looked up in memory
 * first, and the ids found become part of the condition. `createSearch` keeps one index for all
 * searches, which makes later ones cheaper.
 */
import type { DiaryCommentData } from '#common/tables/diary_comment.ts'
import type { DiaryPieceDao, DiaryQuery, FirstDiaries } from '#core/db/entries/diary_piece_dao_api.ts'
import { type Condition, hasTag, inJsonArray, isOnDays } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { foundDiaries } from './found_diaries.ts'
import { SearchIndex } from './search_index.ts'
import { hasWords, searchWords } from './search_words.ts'

export function createSearch(db: TableStore) {
  const writtenWords = new SearchIndex(db)

  /** The entry itself has all the words, or one of its comments has. The plus lets SQLite go through all in order. */
  function isWritten(words: readonly string[], inOrder: boolean): Condition {
    const comments = db.all<Pick<DiaryCommentData, 'diary' | 'comment'>>(
      'SELECT diary, CAST(comment AS TEXT) AS comment FROM vomo_diary_comment WHERE deleted = 0',
    )
    const commented = comments.filter(({ comment }) => hasWords(comment, words))
    // An entry may be listed twice, by its own text and by a comment, which changes nothing for a
    // test of membership.
    const ids = [...writtenWords.find(words), ...commented.map(({ diary }) => diary)]
    return [`${inOrder ? '+' : ''}id ${inJsonArray}`, JSON.stringify(ids)]
  }

  function isWanted(
    { keyword = '', moods = [], tagIds = [], namedTagIds = [], ...days }: DiaryQuery,
    inOrder = false,
  ): Condition {
    const words = searchWords(keyword)
    // `true` keeps the list from being empty, which would give the invalid SQL `()`.
    const conditions: Condition[] = [['true']]
    if (words.length > 0) conditions.push(isWritten(words, inOrder))
    if (moods.length > 0) conditions.push([`mood ${inJsonArray}`, JSON.stringify(moods)])
    if (tagIds.length > 0) conditions.push(hasTag(tagIds))
    const asked = joined('AND', conditions)
    // Named tags widen the search to entries that miss the other conditions, but the days still
    // limit both.
    return joined('AND', [
      isOnDays(days),
      namedTagIds.length > 0 ? joined('OR', [asked, hasTag(namedTagIds)]) : asked,
    ])
  }

  /** Read from one end on, so that the database stops at the last one wanted. */
  function amongFirst(wanted: DiaryQuery, { count, newestFirst }: FirstDiaries): Condition {
    const [condition, ...values] = isWanted(wanted, true)
    const way = newestFirst ? 'DESC' : 'ASC'
    const first = db.all<{ readonly id: string }>(
      `SELECT id FROM vomo_diary_piece WHERE deleted = 0 AND ${condition}
       ORDER BY date ${way}, time ${way} LIMIT ?`,
      ...values,
      count,
    )
    // Passes on which entries are first, but not their order.
    return [`id ${inJsonArray}`, JSON.stringify(first.map(({ id }) => id))]
  }

  return {
    prepareSearch: () => writtenWords.bringUpToDate(),
    findDiaries: (wanted, first) => foundDiaries(db, first ? amongFirst(wanted, first) : isWanted(wanted)),
    getFoundDiaries: (ids) => foundDiaries(db, [`id ${inJsonArray}`, JSON.stringify(ids)]),
  } satisfies Partial<DiaryPieceDao>
}

/**
 * Values must keep the order of their placeholders: `a = ?` with 1 and `b = ?` with 2 give `(a = ?
 * OR b = ?)` with 1, 2. The parentheses allow nesting.
 */
const joined = (by: 'AND' | 'OR', conditions: readonly Condition[]): Condition => [
  `(${conditions.map(([sql]) => sql).join(` ${by} `)})`,
  ...conditions.flatMap(([, ...values]) => values),
]
