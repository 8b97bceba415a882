/** Nesting level of a list item, from 0. Word has all items on one level; there Quill adds a class with the real one. */
export function listLevelOf(point: Element): number {
  const told = Number(/ql-indent-(\d+)/.exec(point.className)?.[1] ?? 0)
  return told + listsAround(point) - 1
}

function listsAround(item: Element): number {
  const list = item.parentElement?.closest('ul, ol')
  return list ? 1 + listsAround(list) : 0
}

interface Box {
  readonly list: 'checked' | 'unchecked'
  /** Number of characters to remove from the text: the written box and the space behind it. */
  readonly length: number
}

/** Recognizes a to-do item. Programs write it as a checkbox, as `aria-checked` or as "[x]". */
export function checkboxOf(point: HTMLElement, words: string): Box | undefined {
  const input = point.querySelector<HTMLInputElement>(':scope > input, :scope > :not(ul, ol) > input')
  const [written, sign] = /^\[([ x])\]\s+/i.exec(words) ?? []
  const isChecked =
    input?.type === 'checkbox'
      ? input.checked
      : sign
        ? sign !== ' '
        : told(point.getAttribute('aria-checked'))
  if (isChecked === undefined) return undefined
  const [blank = ''] = /^\s?/.exec(words) ?? []
  return { list: isChecked ? 'checked' : 'unchecked', length: (written ?? blank).length }
}

const told = (checked: string | null) => (checked === null ? undefined : checked === 'true')
