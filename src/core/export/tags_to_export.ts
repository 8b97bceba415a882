import type { TagPath } from '#common/markdown/tag_line.ts'
import { TagList } from '#common/records/tags/filter_and_sort_tags.ts'
import { PinYin } from '#common/records/tags/pin_yin.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { DiaryTagDataMapper, TagMapper } from '#common/records/tags/tag_mapper.ts'
import { buildTagTree } from '#common/records/tags/tag_tree.ts'
import type { AppDb } from '#core/db/app_db.ts'

/** Returns all tags that aren't deleted, in the order of the sidebar: each parent is followed by its children. */
export async function readTagsInOrder(db: AppDb): Promise<readonly Tag[]> {
  const tags = db.diaryTagDao.getUnDeletedTags().map(DiaryTagDataMapper.toModel)
  await PinYin.load(tags.map(({ tag }) => tag))
  return TagList.level1ToAllTag(buildTagTree(tags))
}

/** Returns the names of tags by their ids. A child has its parent's name too, as in "friends/Wen". */
export const tagNamesById = (tags: readonly Tag[]): ReadonlyMap<string, string> =>
  new Map(tags.map((tag) => [tag.id, TagMapper.fullTag(tag)]))

/** Returns the names of tags by their ids, as lists: ["friends", "Wen"] for a child, ["friends"] for its parent. */
export const tagPathsById = (tags: readonly Tag[]): ReadonlyMap<string, TagPath> =>
  new Map(tags.map(({ id, tag, parent }) => [id, parent === null ? [tag] : [parent, tag]]))
