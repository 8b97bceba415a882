interface Choice {
  /** As in HTML: `image/*`. Left out, every file will do. */
  readonly accept?: string
  readonly multiple?: boolean
}

/** Opens the browser's own chooser. Closing it without a choice answers an empty list. */
export function chooseFiles({ accept = '', multiple = false }: Choice): Promise<File[]> {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = accept
  input.multiple = multiple
  return new Promise((resolve) => {
    input.addEventListener('change', () => resolve([...(input.files ?? [])]))
    input.addEventListener('cancel', () => resolve([]))
    // Unlike a click, this fails loudly when the browser refuses because nobody touched the page.
    input.showPicker()
  })
}
