import type { DiaryCommentData } from '#common/tables/diary_comment.ts'
import type { DiaryPieceDao } from '#core/db/entries/diary_piece_dao_api.ts'
import { type Condition, hasTag, isOneOf, isWithin } from '#core/db/entries/entry_conditions.ts'
import { queryDiaries } from '#core/db/entries/query_diaries.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { hasWords, searchWords } from './search_words.ts'
import { WrittenWords } from './written_words.ts'

export function createSearch(db: TableStore) {
  const writtenWords = new WrittenWords(db)

  function query(conditions: readonly Condition[]) {
    const where = ['deleted = 0', ...conditions.map(([sql]) => sql)].join(' AND ')
    return queryDiaries(
      db,
      `WHERE ${where} ORDER BY time DESC`,
      ...conditions.flatMap(([, ...values]) => values),
    )
  }

  /** The entry itself has all the words, or one of its comments has. */
  function isWritten(words: readonly string[]): Condition {
    const comments = db.all<Pick<DiaryCommentData, 'diary' | 'comment'>>(
      'SELECT diary, CAST(comment AS TEXT) AS comment FROM vomo_diary_comment WHERE deleted = 0',
    )
    const commented = comments.filter(({ comment }) => hasWords(comment, words))
    const ids = [...writtenWords.find(words), ...commented.map(({ diary }) => diary)]
    return [`id ${isOneOf}`, JSON.stringify(ids)]
  }

  return {
    prepareSearch: () => writtenWords.bringUpToDate(),

    queryDiariesByKeyword({ keyword = '', moods = [], tagIds = [], ...days }) {
      const words = searchWords(keyword)
      const conditions = [isWithin(days)]
      if (words.length > 0) conditions.push(isWritten(words))
      if (moods.length > 0) conditions.push([`mood ${isOneOf}`, JSON.stringify(moods)])
      if (tagIds.length > 0) conditions.push(hasTag(tagIds))
      return query(conditions)
    },

    queryDiaryByTags: (tagIds, days = {}) =>
      tagIds.length === 0 ? [] : query([hasTag(tagIds), isWithin(days)]),
  } satisfies Partial<DiaryPieceDao>
}
