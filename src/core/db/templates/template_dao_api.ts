import type { DiaryTemplateData } from '#common/tables/template_table.ts'

/** Templates for new entries. */
export interface DiaryTemplateDao {
  /** Returns the templates, sorted by position. Of templates with the same position, the newest comes first. */
  queryTemplate(): DiaryTemplateData[]
  /** Adds a template. Restores a deleted one with the same id. */
  addTemplate(template: DiaryTemplateData): void
  /** Replaces a template. Returns false if there is none with this id. */
  updateTemplate(template: DiaryTemplateData): boolean
  /** Updates only the positions and update times of templates. */
  updateTemplatePositions(templates: readonly DiaryTemplateData[]): void
}
