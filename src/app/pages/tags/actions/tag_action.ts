import type { ProviderContainer } from '#app/providers/provider_container.ts'
import type { Tag } from '#common/records/tags/tag.ts'

/** A tag as its row in the drawer shows it: with those below it that stand there. */
export interface TouchedTag {
  readonly tag: Tag
  /** The diary's own: an action may outlast the drawer. */
  readonly ref: ProviderContainer
}

/** One thing that can be done with a tag, all of it in one place. */
export interface TagAction {
  title(tag: Tag): string
  subtitle?(): string
  /** Whether it is offered; left out, it always is. */
  may?(tag: Tag): boolean
  readonly isDestructive?: true
  /** It asks for more before anything happens. */
  readonly leadsOn?: true
  run(touched: TouchedTag): unknown
}
