import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { MenuAction } from '#app/widgets/dialogs/menu_action.ts'
import type { Tag } from '#common/records/tags/tag.ts'

/** The entries of a list that the user has selected for an action. */
export interface SelectedEntries {
  /** Ids of the selected entries in the order of the list. There is at least one. */
  readonly ids: readonly string[]
  /** The tag whose entries are listed. Undefined if the list isn't that of a tag. */
  readonly tag: Tag | undefined
  readonly ref: ProviderContainer
}

/**
 * An action for all selected entries. It resolves when it is done or cancelled. The entries stay selected for another action.
 */
export type SelectionAction = MenuAction<SelectedEntries>
