import type { DrawnLayer } from './layers.ts'

/** Whether this page or dialog is hidden, because another page is open above it. */
export const isCoveredByPage = (layer: DrawnLayer, open: readonly DrawnLayer[]): boolean =>
  open.slice(open.indexOf(layer) + 1).some(({ view }) => view.kind === 'page')
