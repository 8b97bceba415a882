/** Keeps the screen from going dark until the answered function is called. Browsers let go of it whenever the page is hidden. */
export function keepAwake(): () => void {
  const over = new AbortController()
  const hold = async () => {
    if (document.visibilityState !== 'visible') return
    // Some browsers have none, and a phone that saves power refuses.
    const lock = await navigator.wakeLock?.request('screen').catch(() => undefined)
    if (over.signal.aborted) void lock?.release()
    else over.signal.addEventListener('abort', () => void lock?.release(), { once: true })
  }
  document.addEventListener('visibilitychange', hold, { signal: over.signal })
  void hold()
  return () => over.abort()
}
