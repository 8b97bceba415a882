import type { AppDb } from '#core/db/app_db.ts'

/** The full name of each living tag by its id: "friends/Wen" for one below another. */
export function tagNames(db: AppDb): Map<string, string> {
  const tags = db.diaryTagDao.getUnDeletedTags()
  const names = new Map(tags.map(({ id, tag }) => [id, tag]))
  return new Map(
    tags.map(({ id, tag, parentTagId }) => {
      const parent = names.get(parentTagId ?? '')
      return [id, parent === undefined ? tag : `${parent}/${tag}`]
    }),
  )
}
