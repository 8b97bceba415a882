import { type RichTextButtonId, richTextButtonIds } from './edit_button_config.ts'

/** The order of the text buttons in the setting "editor_order": positions in `richTextButtonIds`, such as "5,0,24". */
export const TextButtonOrder = {
  fromText: (text: string): readonly RichTextButtonId[] =>
    TextButtonOrder.complete(
      text.split(',').flatMap((part) => (/^\s*\d+\s*$/.test(part) && richTextButtonIds[Number(part)]) || []),
    ),

  toText: (order: readonly RichTextButtonId[]): string =>
    order.map((id) => richTextButtonIds.indexOf(id)).join(','),

  /** Returns all buttons, each once. A missing one is inserted after the button that it follows by default. */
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
