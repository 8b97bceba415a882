import type { DiaryTemplateData } from '#common/tables/diary_template.ts'

/** Bodies with which an entry can begin. */
export interface DiaryTemplateDao {
  /** In their order; of two in one place the newer comes first. */
  queryTemplate(): DiaryTemplateData[]
  /** A deleted template with the same id lives again. */
  addTemplate(template: DiaryTemplateData): void
  /** Answers whether there was a template to replace. */
  updateTemplate(template: DiaryTemplateData): boolean
  /** Writes the places of the templates, with their update times, and nothing else. */
  updateTemplatePositions(templates: readonly DiaryTemplateData[]): void
}
