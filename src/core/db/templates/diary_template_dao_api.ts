import type { DiaryTemplateData } from '#common/tables/diary_template.ts'

/** Templates for new entries. */
export interface DiaryTemplateDao {
  /** Sorted by position. Of templates with the same position, the newest comes first. */
  queryTemplate(): DiaryTemplateData[]
  /** Restores a deleted template with the same id. */
  addTemplate(template: DiaryTemplateData): void
  /** Returns false if there is no template with this id. */
  updateTemplate(template: DiaryTemplateData): boolean
  /** Updates only the positions and update times. */
  updateTemplatePositions(templates: readonly DiaryTemplateData[]): void
}
