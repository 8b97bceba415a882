/**
 * Shows the focus ring only while the user moves the focus by Tab. By default browsers show it to everybody who has typed
 * something, also on phones.
 */
export function showFocusForKeyboard(): () => void {
  const abortController = new AbortController()
  const options = { signal: abortController.signal, capture: true }
  const setByKeys = (isByKeys: boolean) => document.documentElement.toggleAttribute('data-keys', isByKeys)
  window.addEventListener('keydown', ({ key }) => key === 'Tab' && setByKeys(true), options)
  window.addEventListener('pointerdown', () => setByKeys(false), options)
  return () => abortController.abort()
}
