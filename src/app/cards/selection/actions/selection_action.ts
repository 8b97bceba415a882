import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { Action } from '#app/widgets/dialogs/action.ts'
import type { Tag } from '#common/records/tags/tag.ts'

/** Several entries of a list, chosen to do one thing with all of them. */
export interface SelectedEntries {
  /** In the order of the list; at least one. */
  readonly ids: readonly string[]
  /** Whose list it is, where it is that of a tag. */
  readonly tag: Tag | undefined
  readonly ref: ProviderContainer
}

/** It ends when it is done or given up. The choice stays, so that another one can follow. */
export type SelectionAction = Action<SelectedEntries>
