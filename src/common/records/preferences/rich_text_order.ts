import { type RichTextButtonId, richTextButtonIds } from './edit_button_config.ts'

/** The order of the buttons for words as "editor_order" has it: their positions in `richTextButtonIds`, as "5,0,24". */
export const RichTextOrder = {
  fromText: (text: string): readonly RichTextButtonId[] =>
    RichTextOrder.whole(
      text.split(',').flatMap((part) => (/^\s*\d+\s*$/.test(part) && richTextButtonIds[Number(part)]) || []),
    ),

  toText: (order: readonly RichTextButtonId[]): string =>
    order.map((id) => richTextButtonIds.indexOf(id)).join(','),

  /** All buttons, each once. What is missing follows the button after which it usually stands. */
  whole(known: readonly RichTextButtonId[]): readonly RichTextButtonId[] {
    const order = [...new Set(known)]
    for (const [index, id] of richTextButtonIds.entries()) {
      if (order.includes(id)) continue
      const before = richTextButtonIds[index - 1]
      order.splice(before ? order.indexOf(before) + 1 : 0, 0, id)
    }
    return order
  },
}
