import { diaryTemplate } from '#common/tables/template_table.ts'
import type { Instant } from '#common/time/instant.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { VomoTemplate } from './built_in_templates.ts'
import { oldTime } from './built_in_update_time.ts'

/**
 * Creation time of all built-in templates. Templates with the same position are sorted by creation time, so a common time gives
 * the same order on all devices.
 */
const templateCreateTime = Date.UTC(1990, 0) as Instant

/** Adds the built-in templates. Existing ones aren't changed. */
export function addDefaultTemplates(db: TableStore): void {
  for (const { id, title, content } of VomoTemplate.templates) {
    db.insertIfMissing(diaryTemplate, {
      id,
      title,
      template: content,
      position: 0,
      createTime: templateCreateTime,
      updateTime: oldTime(),
    })
  }
}

/**
 * Corrects the creation times of built-in templates. Earlier app versions used the time of the first start, which is different
 * on each device.
 */
export function correctTemplateCreateTimes(db: TableStore): void {
  const ids = JSON.stringify(VomoTemplate.templates.map(({ id }) => id))
  const isBuiltIn = 'id IN (SELECT value FROM json_each(?))'
  db.run(
    `UPDATE vomo_diary_template SET create_time = ? WHERE create_time <> ? AND ${isBuiltIn}`,
    templateCreateTime,
    templateCreateTime,
    ids,
  )
}
