import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { Action } from '#app/widgets/dialogs/action.ts'
import type { Tag } from '#common/records/tags/tag.ts'

/** A tag as its row in the drawer shows it: with those below it that stand there. */
export interface TagTarget {
  readonly tag: Tag
  /** The diary's own: an action may outlast the drawer. */
  readonly ref: ProviderContainer
}

export type TagAction = Action<TagTarget>
