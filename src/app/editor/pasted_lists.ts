/** Nesting level of a list item, from 0. Word has all items on one level; there Quill adds a class with the real one. */
export function listLevelOf(item: Element): number {
  const levelInWord = Number(/ql-indent-(\d+)/.exec(item.className)?.[1] ?? 0)
  return levelInWord + countParentLists(item) - 1
}

function countParentLists(item: Element): number {
  const list = item.parentElement?.closest('ul, ol')
  return list ? 1 + countParentLists(list) : 0
}

interface Checkbox {
  readonly list: 'checked' | 'unchecked'
  /**
   * Length of a checkbox written as text, such as "[x]", and the space behind it. These characters are removed from the text.
   */
  readonly length: number
}

/** Recognizes a to-do item. Programs write it as a checkbox, as `aria-checked` or as "[x]". */
export function checkboxOf(item: HTMLElement, text: string): Checkbox | undefined {
  const input = item.querySelector<HTMLInputElement>(':scope > input, :scope > :not(ul, ol) > input')
  const [writtenBox, mark] = /^\[([ x])\]\s+/i.exec(text) ?? []
  const isChecked =
    input?.type === 'checkbox'
      ? input.checked
      : mark
        ? mark !== ' '
        : parseChecked(item.getAttribute('aria-checked'))
  if (isChecked === undefined) return undefined
  const [space = ''] = /^\s?/.exec(text) ?? []
  return { list: isChecked ? 'checked' : 'unchecked', length: (writtenBox ?? space).length }
}

const parseChecked = (checked: string | null) => (checked === null ? undefined : checked === 'true')
