import type { Icon } from '@phosphor-icons/react'

/** One thing that can be done with what a finger has touched, all of it in one place. */
export interface Action<Touched> {
  readonly icon?: Icon
  title(touched: Touched): string
  /** Says more where the title could be misread. */
  subtitle?(): string
  /** Whether it is offered; left out, it always is. */
  may?(touched: Touched): boolean
  /** What destroys something is marked. */
  readonly isDestructive?: true
  /** It asks for more before anything happens. */
  readonly leadsOn?: true
  /** It begins with something on the page that nobody shall wait for. */
  readonly showsAtOnce?: true | undefined
  run(touched: Touched): unknown
}

/** What of all this can be done with it now, for `offerActions`. */
export const actionsOn = <Touched>(touched: Touched, sections: readonly (readonly Action<Touched>[])[]) =>
  sections.map((actions) =>
    actions
      .filter(({ may }) => may?.(touched) ?? true)
      .map((action) => ({
        ...action,
        title: action.title(touched),
        subtitle: action.subtitle?.(),
        run: () => action.run(touched),
      })),
  )
