const patience = 10_000

/** Works with a film or a recording once the browser has come so far with it; fails for one that it can't play. */
export async function withMedia<Player extends HTMLMediaElement, Result>(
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
  const end = new AbortController()
  const { signal } = end
  return new Promise<void>((resolve, reject) => {
    player.addEventListener(event, () => resolve(), { signal })
    player.addEventListener('error', () => reject(new Error(player.error?.message)), { signal })
    setTimeout(() => reject(new Error('The browser takes too long to read this')), patience)
  }).finally(() => end.abort())
}

/** Whole seconds; 0 for what can't be played, or doesn't say. */
export async function durationOf(source: Blob | string): Promise<number> {
  const seconds = await withMedia(new Audio(), source, 'loadedmetadata', ({ duration }) => duration).catch(
    () => 0,
  )
  return Number.isFinite(seconds) ? Math.round(seconds) : 0
}
