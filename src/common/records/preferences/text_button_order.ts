import { type RichTextButtonId, richTextButtonIds } from './edit_button_config.ts'

/**
 * Reads and writes the order of the editor's text buttons. The setting "editor_order" stores it as positions in
 * `richTextButtonIds`, such as "5,0,24".
 */
export const TextButtonOrder = {
  fromText: (text: string): readonly RichTextButtonId[] =>
    TextButtonOrder.complete(
      text.split(',').flatMap((part) => (/^\s*\d+\s*$/.test(part) && richTextButtonIds[Number(part)]) || []),
    ),

  toText: (order: readonly RichTextButtonId[]): string =>
    order.map((id) => richTextButtonIds.indexOf(id)).join(','),

  /**
   * Completes an order of text buttons, so that it contains each button once. A missing button is inserted after the one that
   * it follows by default.
   */
  complete(buttons: readonly RichTextButtonId[]): readonly RichTextButtonId[] {
    const order = [...new Set(buttons)]
    for (const [index, id] of richTextButtonIds.entries()) {
      if (order.includes(id)) continue
      const before = richTextButtonIds[index - 1]
      order.splice(before ? order.indexOf(before) + 1 : 0, 0, id)
    }
    return order
  },
}
