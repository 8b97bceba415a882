import type { DrawnLayer } from './layers.ts'

/** A page lies over this layer, so that nobody sees what moves on it. */
export const isCovered = (layer: DrawnLayer, open: readonly DrawnLayer[]): boolean =>
  open.slice(open.indexOf(layer) + 1).some(({ view }) => view.kind === 'page')
