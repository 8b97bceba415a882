import { type DiaryPieceTagRelData, diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { countDiariesByTag } from './count_diaries_by_tag.ts'
import { attachTag, deleteTagLinks, isDuplicateLink } from './tag_links.ts'
import type { DiaryTagRelDao } from './tag_rel_dao_api.ts'

export function createTagRelDao(db: TableStore): DiaryTagRelDao {
  return {
    countDiariesByTag: () => countDiariesByTag(db),

    tagsOfDiaries() {
      const rels = db.all<{ readonly diary: string; readonly tags: string }>(
        `SELECT piece_id AS diary, json_group_array(DISTINCT tag_id) AS tags
        FROM vomo_diary_piece_tag_rel AS rel JOIN vomo_diary_tag AS tag ON tag.id = tag_id
        WHERE diary_deleted = 0 AND tag_deleted = 0 AND tag.deleted = 0 GROUP BY piece_id`,
      )
      return Object.fromEntries(rels.map(({ diary, tags }) => [diary, JSON.parse(tags)]))
    },

    addTagsToDiaries: (diaryIds, tagIds) =>
      db.transaction(() => {
        const time = now()
        const links = new Map<string, DiaryPieceTagRelData[]>()
        const ofThese = `WHERE tag_id ${inJsonArray} AND piece_id ${inJsonArray}`
        for (const link of db.rows(
          diaryPieceTagRel,
          ofThese,
          JSON.stringify(tagIds),
          JSON.stringify(diaryIds),
        )) {
          const pair = `${link.pieceId}#${link.tagId}`
          links.set(pair, [...(links.get(pair) ?? []), link])
        }
        // An entry shows its tags in order of creation time, so each added tag gets a slightly later time.
        const isNew = (diaryId: string) =>
          tagIds.filter((tagId, position) => {
            const own = links.get(`${diaryId}#${tagId}`) ?? []
            return attachTag(db, diaryId, tagId, (time + position) as Instant, own)
          })
        return [...new Set(diaryIds)].flatMap(isNew).length
      }),

    removeDiaryFromTag: (diaryIds, tagId) =>
      deleteTagLinks(db, `tag_id = ? AND piece_id ${inJsonArray}`, tagId, JSON.stringify(diaryIds)),

    moveRel(sourceTagId, targetTagId) {
      if (sourceTagId === targetTagId) return 0
      return db.transaction(() => {
        // Entries that already have the target tag only lose the source tag. Otherwise they would have the target tag twice,
        // and would be counted twice.
        deleteTagLinks(
          db,
          `tag_id = ? AND tag_deleted = 0 AND piece_id IN (
            SELECT piece_id FROM vomo_diary_piece_tag_rel WHERE tag_id = ? AND tag_deleted = 0)`,
          sourceTagId,
          targetTagId,
        )
        // By the later `tagDeletedTime`, other devices notice that the link now belongs to another tag.
        const moved = { tagId: targetTagId, createTime: now(), tagDeletedTime: now() }
        return db.update(diaryPieceTagRel, moved, 'tag_id = ?', sourceTagId)
      })
    },

    deleteRepeatDiaryTagRel: () => deleteTagLinks(db, isDuplicateLink),
  }
}
