/*
 * Reads templates in display order and writes them through `TableStore`, which keeps update times
 * increasing even if a given time is earlier than the stored one.
 */
import { diaryTemplate } from '#common/tables/template_table.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { DiaryTemplateDao } from './template_dao_api.ts'

export function createTemplateDao(db: TableStore): DiaryTemplateDao {
  return {
    queryTemplate: () => db.rows(diaryTemplate, 'WHERE deleted = 0 ORDER BY position, create_time DESC'),
    addTemplate: (template) => db.revive(diaryTemplate, template),
    updateTemplate: (template) => db.replace(diaryTemplate, template),
    updateTemplatePositions: (templates) =>
      db.transaction(() => {
        for (const { id, position, updateTime } of templates) {
          // Naming just these two columns keeps a stale title or text in the passed rows from
          // being written.
          db.update(diaryTemplate, { position, updateTime }, 'id = ?', id)
        }
      }),
  }
}
