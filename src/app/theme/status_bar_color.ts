import { computed, effect, signal } from '@preact/signals-core'
import { type DrawnLayer, layers } from '#app/layers/layers.ts'

/** The paper of the theme in force. */
const paper = signal('')

/** Pages on which the signs in the phone's own bar are dark or light, whatever the theme is. */
const signs = signal<ReadonlyMap<DrawnLayer, 'dark' | 'light'>>(new Map())

const color = computed(() => {
  const top = layers.layers.value.findLast(({ view }) => view.kind === 'page')
  const wanted = top && signs.value.get(top)
  return wanted ? (wanted === 'dark' ? '#ffffff' : '#000000') : paper.value
})

// The phone makes the signs dark on a light bar and light on a dark one, and the bar goes by this.
effect(() => {
  if (color.value !== '')
    document.querySelector('meta[name="theme-color"]')?.setAttribute('content', color.value)
})

export const StatusBarColor = {
  paint(background: string): void {
    paper.value = background
  },

  /** As long as this page lies on top. Answers how to end it. */
  want(layer: DrawnLayer, kind: 'dark' | 'light'): () => void {
    signs.value = new Map([...signs.peek(), [layer, kind]])
    return () => {
      signs.value = new Map([...signs.peek()].filter(([other]) => other !== layer))
    }
  },
}
