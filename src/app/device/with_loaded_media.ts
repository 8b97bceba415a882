const timeout = 10_000

/**
 * Runs `work` with a video or recording as soon as the browser has sent the event `until`. Fails if the browser can't play it.
 */
export async function withLoadedMedia<Player extends HTMLMediaElement, Result>(
  player: Player,
  source: Blob | string,
  until: 'loadedmetadata' | 'loadeddata',
  work: (player: Player) => Result | Promise<Result>,
): Promise<Result> {
  const address = typeof source === 'string' ? source : URL.createObjectURL(source)
  try {
    player.muted = true
    player.preload = 'auto'
    player.src = address
    await untilEvent(player, until)
    return await work(player)
  } finally {
    player.removeAttribute('src')
    player.load()
    if (typeof source !== 'string') URL.revokeObjectURL(address)
  }
}

export function untilEvent(player: HTMLMediaElement, event: string): Promise<void> {
  const abortController = new AbortController()
  const { signal } = abortController
  let timer: ReturnType<typeof setTimeout> | undefined
  return new Promise<void>((resolve, reject) => {
    player.addEventListener(event, () => resolve(), { signal })
    player.addEventListener('error', () => reject(new Error(player.error?.message)), { signal })
    timer = setTimeout(() => reject(new Error('The browser takes too long to read this')), timeout)
  }).finally(() => {
    clearTimeout(timer)
    abortController.abort()
  })
}

/**
 * Returns the duration of a recording or video in whole seconds. It is 0 if the file can't be played or doesn't contain its
 * duration.
 */
export async function mediaDuration(source: Blob | string): Promise<number> {
  const seconds = await withLoadedMedia(
    new Audio(),
    source,
    'loadedmetadata',
    ({ duration }) => duration,
  ).catch(() => 0)
  return Number.isFinite(seconds) ? Math.round(seconds) : 0
}
