/** Shows the drawn theme as bright as the device is set. Answers the function that ends it. */
export function followBrightness(): () => void {
  const dark = matchMedia('(prefers-color-scheme: dark)')
  const show = () => {
    document.documentElement.dataset.theme = dark.matches ? 'dark' : 'light'
  }
  show()
  dark.addEventListener('change', show)
  return () => dark.removeEventListener('change', show)
}
