/** Time in ms to wait for the metadata of a linked page. The user sees "Fetching..." meanwhile. */
const timeout = 15_000
/** Maximum length of the message in which a linked page reports its metadata. Real metadata is much shorter. */
const maxLength = 100_000

/**
 * Loads a linked page in a hidden sandboxed iframe. Returns the message in which the page reports its metadata, or undefined
 * after a timeout. Messages from other windows are ignored. The iframe is removed afterwards.
 */
export function readMetadataInFrame(
  address: string,
  frameContainer: HTMLElement,
): Promise<string | undefined> {
  const frame = document.createElement('iframe')
  frame.sandbox.add('allow-scripts')
  frame.referrerPolicy = 'no-referrer'
  frame.tabIndex = -1
  frame.src = address
  const controller = new AbortController()
  return new Promise<string | undefined>((resolve) => {
    const onMessage = ({ source, data }: MessageEvent) => {
      if (source === frame.contentWindow && typeof data === 'string' && data.length < maxLength) resolve(data)
    }
    window.addEventListener('message', onMessage, { signal: controller.signal })
    setTimeout(resolve, timeout)
    frameContainer.append(frame)
  }).finally(() => {
    controller.abort()
    frame.remove()
  })
}
