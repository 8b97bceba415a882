/*
 * Keeps the user's own dividers in one setting and offers those that aren't deleted as a sorted
 * list. The notifier's state also holds the deleted ones; each change builds a complete new list
 * and passes it to `replace`. `customDividersProvider` watches that state and filters and sorts it
 * again.
 */
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { SettingNotifier } from '#app/state/setting_notifier.ts'
import { DividerTemplateModel } from '#common/records/dividers/divider_template_model.ts'
import type { SettingValue } from '#common/settings/setting_value.ts'
import { now } from '#common/time/clock.ts'

export const maxCustomDividers = 30

/** All dividers that the user has ever created, as they are stored. Deleted ones are only marked as deleted. */
class DividerTemplateList extends SettingNotifier<readonly DividerTemplateModel[]> {
  constructor() {
    super('divider_templates')
  }

  /** Adds a new divider before all others. */
  async addTemplate(content: string): Promise<'added' | 'exists' | 'full' | 'failed'> {
    const id = DividerTemplateModel.idOf(content)
    const existing = inOrder(this.state)
    // Comes before the check of the limit, so a known divider gives 'exists' even when the list is
    // full.
    if (existing.some((known) => known.id === id)) return 'exists'
    if (existing.length >= maxCustomDividers) return 'full'
    const added = DividerTemplateModel.of({
      id,
      content,
      isBuiltin: false,
      position: 0,
      createTime: now(),
    })
    // Closes gaps in the numbering: positions 2 and 5 become 1 and 2, behind the new divider at 0.
    const moved = existing.map((known, index) => ({ ...known, position: index + 1 }))
    // Leaves out a deleted divider with the new one's id, or else two rows would share that id.
    const deleted = this.state.filter((known) => known.deleted && known.id !== id)
    return (await this.replace([added, ...moved, ...deleted])) ? 'added' : 'failed'
  }

  async deleteTemplate({ id }: DividerTemplateModel): Promise<void> {
    await this.replace(this.state.map((known) => (known.id === id ? { ...known, deleted: true } : known)))
  }

  protected fromStored(stored: SettingValue | undefined): readonly DividerTemplateModel[] {
    return DividerTemplateModel.listFromString(String(stored ?? '')).filter(({ isBuiltin }) => !isBuiltin)
  }

  protected toStored(templates: readonly DividerTemplateModel[]): string {
    return DividerTemplateModel.listToString(templates)
  }
}

const inOrder = (templates: readonly DividerTemplateModel[]) =>
  templates.filter(({ deleted }) => !deleted).toSorted((a, b) => a.position - b.position)

export const dividerTemplateListProvider = notifierProvider(
  'dividerTemplateListProvider',
  () => new DividerTemplateList(),
)

/** The user's own dividers, the latest first. */
export const customDividersProvider = provider('customDividersProvider', (ref) =>
  inOrder(ref.watch(dividerTemplateListProvider)),
)
