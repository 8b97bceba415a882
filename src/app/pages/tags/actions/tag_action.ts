import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { MenuAction } from '#app/widgets/dialogs/menu_action.ts'
import type { Tag } from '#common/records/tags/tag.ts'

/** A tag as listed in the tags drawer. Its `children` are only those listed below it there. */
export interface TagActionTarget {
  readonly tag: Tag
  /** The app's own container, because an action may still run after the drawer has closed. */
  readonly ref: ProviderContainer
}

export type TagAction = MenuAction<TagActionTarget>
