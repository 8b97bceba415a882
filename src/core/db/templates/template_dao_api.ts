import type { DiaryTemplateData } from '#common/tables/template_table.ts'

/** Methods for templates, with which the user can begin a new entry. */
export interface DiaryTemplateDao {
  /** Returns the templates, sorted by position. Of templates with the same position, the newest comes first. */
  queryTemplate(): DiaryTemplateData[]
  /** Adds a template. Restores a deleted one with the same id. */
  addTemplate(template: DiaryTemplateData): void
  /** Replaces the stored template with the same id. Returns false if there is none. */
  updateTemplate(template: DiaryTemplateData): boolean
  /** Updates only the positions and update times of templates. */
  updateTemplatePositions(templates: readonly DiaryTemplateData[]): void
}
