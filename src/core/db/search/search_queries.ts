import type { DiaryCommentData } from '#common/tables/comment_table.ts'
import { hasTag, inJsonArray, isInDayRange, type SqlCondition } from '#core/db/entries/entry_conditions.ts'
import type { DiaryPieceDao, DiaryQuery, SearchLimit } from '#core/db/entries/entry_dao_api.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { InMemorySearchIndex } from './in_memory_search_index.ts'
import { readSearchResults } from './read_search_results.ts'
import { hasWords, searchWords } from './search_words.ts'

export function createSearchQueries(db: TableStore) {
  const searchIndex = new InMemorySearchIndex(db)

  /**
   * Returns an SQL condition for entries that contain all words, either in the entry itself or in one of its comments. With
   * `inOrder`, the "+" keeps SQLite from using the index of the ids, so that it reads the entries in order of their dates.
   */
  function containsWords(words: readonly string[], inOrder: boolean): SqlCondition {
    const comments = db.all<Pick<DiaryCommentData, 'diary' | 'comment'>>(
      'SELECT diary, CAST(comment AS TEXT) AS comment FROM vomo_diary_comment WHERE deleted = 0',
    )
    const commented = comments.filter(({ comment }) => hasWords(comment, words))
    const ids = [...searchIndex.find(words), ...commented.map(({ diary }) => diary)]
    return [`${inOrder ? '+' : ''}id ${inJsonArray}`, JSON.stringify(ids)]
  }

  function matchesQuery(
    { keyword = '', moods = [], tagIds = [], namedTagIds = [], ...days }: DiaryQuery,
    inOrder = false,
  ): SqlCondition {
    const words = searchWords(keyword)
    const conditions: SqlCondition[] = [['true']]
    if (words.length > 0) conditions.push(containsWords(words, inOrder))
    if (moods.length > 0) conditions.push([`mood ${inJsonArray}`, JSON.stringify(moods)])
    if (tagIds.length > 0) conditions.push(hasTag(tagIds))
    const criteria = joinConditions('AND', conditions)
    return joinConditions('AND', [
      isInDayRange(days),
      namedTagIds.length > 0 ? joinConditions('OR', [criteria, hasTag(namedTagIds)]) : criteria,
    ])
  }

  /**
   * Returns an SQL condition for the first `count` entries by date that match a search. SQLite stops reading when it has found
   * them.
   */
  function isAmongFirst(query: DiaryQuery, { count, newestFirst }: SearchLimit): SqlCondition {
    const [condition, ...values] = matchesQuery(query, true)
    const direction = newestFirst ? 'DESC' : 'ASC'
    const first = db.all<{ readonly id: string }>(
      `SELECT id FROM vomo_diary_piece WHERE deleted = 0 AND ${condition}
       ORDER BY date ${direction}, time ${direction} LIMIT ?`,
      ...values,
      count,
    )
    return [`id ${inJsonArray}`, JSON.stringify(first.map(({ id }) => id))]
  }

  return {
    prepareSearch: () => searchIndex.update(),
    findDiaries: (query, first) =>
      readSearchResults(db, first ? isAmongFirst(query, first) : matchesQuery(query)),
    getFoundDiaries: (ids) => readSearchResults(db, [`id ${inJsonArray}`, JSON.stringify(ids)]),
  } satisfies Partial<DiaryPieceDao>
}

const joinConditions = (by: 'AND' | 'OR', conditions: readonly SqlCondition[]): SqlCondition => [
  `(${conditions.map(([sql]) => sql).join(` ${by} `)})`,
  ...conditions.flatMap(([, ...values]) => values),
]
