import { computed, effect, signal } from '@preact/signals-core'
import { type DrawnLayer, layers } from '#app/layers/layers.ts'

/** Background colour of the current theme. */
const themeBackground = signal('')

/** Pages that need dark or light icons in the phone's status bar, whatever the theme is. The key is the page. */
const iconStyles = signal<ReadonlyMap<DrawnLayer, 'dark' | 'light'>>(new Map())

const color = computed(() => {
  const top = layers.layers.value.findLast(({ view }) => view.kind === 'page')
  const iconStyle = top && iconStyles.value.get(top)
  return iconStyle ? (iconStyle === 'dark' ? '#ffffff' : '#000000') : themeBackground.value
})

// Sets the colour of the phone's status bar. The phone then shows dark icons on a light bar, and light icons on a dark one.
effect(() => {
  if (color.value !== '')
    document.querySelector('meta[name="theme-color"]')?.setAttribute('content', color.value)
})

export const StatusBarColor = {
  setThemeBackground(background: string): void {
    themeBackground.value = background
  },

  /**
   * Sets whether the icons in the phone's status bar are dark or light while this page is on top. Returns a function that ends
   * this.
   */
  setIconStyle(layer: DrawnLayer, kind: 'dark' | 'light'): () => void {
    iconStyles.value = new Map([...iconStyles.peek(), [layer, kind]])
    return () => {
      iconStyles.value = new Map([...iconStyles.peek()].filter(([other]) => other !== layer))
    }
  },
}
