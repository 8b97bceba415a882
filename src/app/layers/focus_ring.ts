/**
 * The mark of the focus is for who goes from one thing to the next by Tab. Browsers would draw it round a row for
 * everybody who has typed something, on a phone as well.
 */
export function showFocusForKeyboard(): () => void {
  const done = new AbortController()
  const options = { signal: done.signal, capture: true }
  const mark = (isByKeys: boolean) => document.documentElement.toggleAttribute('data-keys', isByKeys)
  window.addEventListener('keydown', ({ key }) => key === 'Tab' && mark(true), options)
  window.addEventListener('pointerdown', () => mark(false), options)
  return () => done.abort()
}
