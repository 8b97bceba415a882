import type { Icon } from '@phosphor-icons/react'

/**
 * Something that the user can do with the item that they have touched, such as an entry or a tag: its text, icon, condition and
 * effect in one object.
 */
export interface MenuAction<Touched> {
  readonly icon?: Icon
  title(touched: Touched): string
  /** Explains a title that could be misunderstood. */
  subtitle?(): string
  /** Whether the action is offered. An action without this function is always offered. */
  isAvailable?(touched: Touched): boolean
  /** Highlighted, because it deletes something. */
  readonly isDestructive?: true
  /** Whether it asks for more before anything happens. Its row then has an arrow. */
  readonly hasNextStep?: true
  /** Whether `run` is called before the sheet closes instead of after, so that its effect on the page is visible at once. */
  readonly runsBeforeClosing?: true | undefined
  run(touched: Touched): unknown
}

/** Returns the actions that are available for `touched`, in the form that `showActionSheet` takes. */
export const availableActions = <Touched>(
  touched: Touched,
  sections: readonly (readonly MenuAction<Touched>[])[],
) =>
  sections.map((actions) =>
    actions
      .filter(({ isAvailable }) => isAvailable?.(touched) ?? true)
      .map((action) => ({
        ...action,
        title: action.title(touched),
        subtitle: action.subtitle?.(),
        run: () => action.run(touched),
      })),
  )
