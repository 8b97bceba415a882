import { core } from '#app/bridge/core.ts'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { retryCall } from '#app/bridge/retry_call.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { asyncNotifierProvider } from '#app/providers/provider.ts'
import { CoreQuery } from '#app/state/core_query.ts'
import { moveVisibleItem } from '#common/collections/move_visible_item.ts'
import { IdHelper } from '#common/ids/id_helper.ts'
import { type DiaryTemplateData, diaryTemplate } from '#common/tables/template_table.ts'
import { now } from '#common/time/clock.ts'

/** The templates in their order. Each change shows at once and returns whether it was saved. */
export class DiaryTemplateList extends CoreQuery<readonly DiaryTemplateData[]> {
  constructor() {
    super([diaryTemplate], fetchAllTemplates)
  }

  /** Adds a template before all others. A template from the market already has an id. */
  addTemplate(title: string, content: string, { id }: { readonly id?: string } = {}): Promise<boolean> {
    const time = now()
    const [first] = this.#templates
    const added: DiaryTemplateData = {
      id: id ?? IdHelper.uniqueId(AppHelper.facts, time, `template_${title}`),
      title,
      template: content,
      position: first ? first.position - 1 : 0,
      deleted: false,
      createTime: time,
      updateTime: time,
    }
    // Repeats the call after a lost connection. If the user had to add the template again, there could be two of it.
    const add = () => retryCall(() => core.diaryTemplateDao.addTemplate(added))
    return this.#change([added, ...this.#templates], add)
  }

  updateTemplate(template: DiaryTemplateData): Promise<boolean> {
    return this.#change(
      this.#templates.map((other) => (other.id === template.id ? template : other)),
      () => core.diaryTemplateDao.updateTemplate(template),
    )
  }

  /** Deletes a template. Only marks its row as deleted, so that other devices receive the deletion. */
  deleteTemplate(template: DiaryTemplateData): Promise<boolean> {
    return this.#change(
      this.#templates.filter(({ id }) => id !== template.id),
      () => core.diaryTemplateDao.updateTemplate({ ...template, deleted: true, updateTime: now() }),
    )
  }

  reorderTemplates(from: number, to: number): Promise<boolean> {
    const updateTime = now()
    const templates = moveVisibleItem(this.#templates, () => true, [from, to]).map((template, position) => ({
      ...template,
      position,
      updateTime,
    }))
    return this.#change(templates, () => core.diaryTemplateDao.updateTemplatePositions(templates))
  }

  get #templates(): readonly DiaryTemplateData[] {
    return this.state.value ?? []
  }

  #change(templates: readonly DiaryTemplateData[], write: () => Promise<unknown>): Promise<boolean> {
    return this.showAndWrite(AsyncValue.value(templates), write)
  }
}

export const diaryTemplateListProvider = asyncNotifierProvider(
  'diaryTemplateListProvider',
  () => new DiaryTemplateList(),
  { autoDispose: true },
)

export const fetchAllTemplates = (): Promise<readonly DiaryTemplateData[]> =>
  core.diaryTemplateDao.queryTemplate()
