/** How deep a point of a list stands. Of Word's lists, which have all points on one level, the editor tells it. */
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
  /** What stands for it among the words, with the blank behind it. */
  readonly length: number
}

/** The box of a thing to do: each program writes it in its own way, and some with letters. */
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
