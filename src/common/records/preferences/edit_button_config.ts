import { boolean, integer, listOf, oneOf } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/**
 * Buttons of the editor that change the text. Add new ones at the end, because the setting "editor_order" stores positions in
 * this list.
 */
export const richTextButtonIds = [
  'date',
  'time',
  'todo',
  'orderedList',
  'unorderedList',
  'bold',
  'strikethrough',
  'underline',
  'italic',
  'divider',
  'blockQuote',
  'link',
  'superLink',
  'h1',
  'h2',
  'h3',
  'fontSize',
  'textColor',
  'backgroundColor',
  'indentIncrease',
  'indentDecrease',
  'alignment',
  'undo',
  'redo',
  'clear',
] as const

export type RichTextButtonId = (typeof richTextButtonIds)[number]

/** Buttons of the editor that add something to an entry, in their default order. */
export const functionButtonIds = [
  'fontStyle',
  'tag',
  'image',
  'livePhoto',
  'video',
  'audio',
  'file',
  'record',
  'mood',
  'weather',
  'location',
  'star',
] as const

export type FunctionButtonId = (typeof functionButtonIds)[number]

/** Defines a record for the order and visibility of the editor's buttons. Buttons that a stored order lacks aren't shown. */
function buttonConfig<const Id extends string>(ids: readonly Id[]) {
  const order = record('EditButtonOrder', { id: oneOf(ids), visible: boolean().default(true) })
  const orders = ids.map((id) => order.of({ id, visible: id !== 'livePhoto' }))
  return record('EditButtonConfig', {
    version: integer().default(2),
    orders: listOf(order).default(orders),
  })
}

export const FunctionButtonConfig = buttonConfig(functionButtonIds)
export const RichTextButtonConfig = buttonConfig(richTextButtonIds)
