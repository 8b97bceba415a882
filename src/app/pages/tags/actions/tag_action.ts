import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { MenuAction } from '#app/widgets/dialogs/menu_action.ts'
import type { Tag } from '#common/records/tags/tag.ts'

/** A tag as listed in the tags drawer. Its `children` are only the sub-tags that the drawer lists below it. */
export interface TagActionTarget {
  readonly tag: Tag
  /**
   * The app's global state container. The drawer's own one isn't used, because an action may still run after the drawer has
   * closed.
   */
  readonly ref: ProviderContainer
}

export type TagAction = MenuAction<TagActionTarget>
