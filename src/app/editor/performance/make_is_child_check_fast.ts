import type { Parchment } from 'quill/core'

/**
 * Replaces the linear search by which Quill checks whether a blot is a child of a line or page. It does this for each blot that
 * is added or removed.
 */
export function makeIsChildCheckFast(parent: Parchment.ParentBlot): void {
  const { children } = parent
  children.contains = (child) =>
    child.parent === parent && (child === children.head || child.prev?.next === child)
}
