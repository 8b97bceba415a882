/** How long somebody may look at "Fetching...". */
const patience = 15_000
/** What a page says of itself is short; the rest of it is nobody's business here. */
const longest = 100_000

/**
 * Lets a foreign page say what it is about. It runs in a frame that can't be seen, has an origin of its own, and is gone
 * afterwards; only a text from that very frame is heard. Undefined when the page says nothing in time.
 */
export function readPageInFrame(address: string, room: HTMLElement): Promise<string | undefined> {
  const frame = document.createElement('iframe')
  frame.sandbox.add('allow-scripts')
  frame.referrerPolicy = 'no-referrer'
  frame.tabIndex = -1
  frame.src = address
  const heard = new AbortController()
  return new Promise<string | undefined>((resolve) => {
    const hear = ({ source, data }: MessageEvent) => {
      if (source === frame.contentWindow && typeof data === 'string' && data.length < longest) resolve(data)
    }
    window.addEventListener('message', hear, { signal: heard.signal })
    setTimeout(resolve, patience)
    room.append(frame)
  }).finally(() => {
    heard.abort()
    frame.remove()
  })
}
