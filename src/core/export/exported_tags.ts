import type { TagPath } from '#common/markdown/tag_line.ts'
import { PinYin } from '#common/records/tags/pin_yin.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagList } from '#common/records/tags/tag_list.ts'
import { DiaryTagDataMapper, TagMapper } from '#common/records/tags/tag_mapper.ts'
import { treeOf } from '#common/records/tags/tag_tree.ts'
import type { AppDb } from '#core/db/app_db.ts'

/** All living tags, as the sidebar has them: each parent is followed by its children. */
export async function exportedTags(db: AppDb): Promise<readonly Tag[]> {
  const tags = db.diaryTagDao.getUnDeletedTags().map(DiaryTagDataMapper.toModel)
  await PinYin.load(tags.map(({ tag }) => tag))
  return TagList.level1ToAllTag(treeOf(tags))
}

/** By their ids: "friends/Wen" for one below another. */
export const tagNames = (tags: readonly Tag[]): ReadonlyMap<string, string> =>
  new Map(tags.map((tag) => [tag.id, TagMapper.fullTag(tag)]))

/** The same with each name by itself. */
export const tagPaths = (tags: readonly Tag[]): ReadonlyMap<string, TagPath> =>
  new Map(tags.map(({ id, tag, parent }) => [id, parent === null ? [tag] : [parent, tag]]))
