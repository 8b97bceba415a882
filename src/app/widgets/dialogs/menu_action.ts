import type { Icon } from '@phosphor-icons/react'

/**
 * An action in a menu for an item that the user has touched, such as an entry or a tag: its text, icon, condition and effect in
 * one object.
 */
export interface MenuAction<Touched> {
  readonly icon?: Icon
  title(touched: Touched): string
  /** Returns a line below the action's title that explains it. */
  subtitle?(): string
  /** Returns whether the menu offers this action. An action without this function is always offered. */
  isAvailable?(touched: Touched): boolean
  /** Whether the action deletes something. It is highlighted then. */
  readonly isDestructive?: true
  /** Whether the action asks the user for more before anything happens. Its row in the menu then has an arrow. */
  readonly hasNextStep?: true
  /** Whether `run` is called before the menu closes instead of after, so that its effect on the page is visible at once. */
  readonly runsBeforeClosing?: true | undefined
  run(touched: Touched): unknown
}

/** Returns the menu actions that are available for the item `touched`, in the form that `showActionSheet` takes. */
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
