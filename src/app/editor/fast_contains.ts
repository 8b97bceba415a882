import type { Parchment } from 'quill/core'

/** The editor goes through all children of a line or a page to see whether one is among them, for each that comes or goes. */
export function makeContainsFast(parent: Parchment.ParentBlot): void {
  const { children } = parent
  children.contains = (child) =>
    child.parent === parent && (child === children.head || child.prev?.next === child)
}
