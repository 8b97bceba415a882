import type { DrawnLayer } from './layers.ts'

/** Whether a page lies above this layer, so that the layer isn't visible. */
export const isCoveredByPage = (layer: DrawnLayer, open: readonly DrawnLayer[]): boolean =>
  open.slice(open.indexOf(layer) + 1).some(({ view }) => view.kind === 'page')
