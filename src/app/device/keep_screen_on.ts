/**
 * Keeps the screen on until the returned function is called. Browsers let the screen turn off again once the page was hidden,
 * so this is requested again whenever the page becomes visible.
 */
export function keepScreenOn(): () => void {
  const abortController = new AbortController()
  const requestLock = async () => {
    if (document.visibilityState !== 'visible') return
    // Some browsers can't keep the screen on, and a phone that saves power refuses it.
    const lock = await navigator.wakeLock?.request('screen').catch(() => undefined)
    if (abortController.signal.aborted) void lock?.release()
    else abortController.signal.addEventListener('abort', () => void lock?.release(), { once: true })
  }
  document.addEventListener('visibilitychange', requestLock, { signal: abortController.signal })
  void requestLock()
  return () => abortController.abort()
}
