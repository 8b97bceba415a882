import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { MenuAction } from '#app/widgets/dialogs/menu_action.ts'
import type { Tag } from '#common/records/tags/tag.ts'

/** The entries of a list that the user has selected for an action. */
export interface SelectedEntries {
  /** In the order of the list, and at least one. */
  readonly ids: readonly string[]
  /** The tag whose list this is, if it is the list of a tag. */
  readonly tag: Tag | undefined
  readonly ref: ProviderContainer
}

/** Resolves when the action is done or cancelled. The entries stay selected for another action. */
export type SelectionAction = MenuAction<SelectedEntries>
