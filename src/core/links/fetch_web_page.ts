import { readFirstBytes } from '#core/sync/http/read_first_bytes.ts'

/** Maximum number of bytes that are read of a web page. Its title and description are near the beginning. */
const maxPageLength = 2_000_000

/** Headers that a browser sends when a user opens a page. */
export const browserHeaders = {
  Accept: 'text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8',
  'Accept-Language': 'zh-CN,zh;q=0.9,en;q=0.8',
}

interface PageRequest {
  readonly headers: Readonly<Record<string, string>>
  /** Timeout in ms for the whole request. */
  readonly timeout: number
  /** Whether to follow redirects. Otherwise the target of a redirect is returned as `location`. */
  readonly followsRedirects?: boolean
  /** Length in bytes after which the page is cut off. */
  readonly maxLength?: number
}

/** Response of a web site. Its content may be cut off. */
export interface WebPageResponse {
  readonly status: number
  readonly contentType: string
  readonly location: string | null
  readonly bytes: Uint8Array
  /** False if the content was cut off, because it was too long. */
  readonly isComplete: boolean
}

/**
 * Requests a page, with a limit for the time and the length. A page that never ends is cut off: its beginning is enough to know
 * what it is about.
 */
export async function fetchWebPage(
  link: string,
  { headers, timeout, followsRedirects = true, maxLength = maxPageLength }: PageRequest,
): Promise<WebPageResponse> {
  const response = await fetch(link, {
    headers,
    redirect: followsRedirects ? 'follow' : 'manual',
    signal: AbortSignal.timeout(timeout),
  })
  return {
    status: response.status,
    contentType: response.headers.get('content-type') ?? '',
    location: response.headers.get('location'),
    ...(await readFirstBytes(maxLength, response.body)),
  }
}

/**
 * Returns the text of a page in UTF-8. Throws for another encoding, but not for an incomplete character at the end, where the
 * page may be cut off.
 */
export function decodeAsUtf8({ bytes }: WebPageResponse): string {
  return new TextDecoder('utf-8', { fatal: true }).decode(bytes, { stream: true })
}

/** Returns the text of a page as a browser reads it, in the encoding that the response or the page names. */
export function decodeLikeBrowser({ bytes, contentType }: WebPageResponse): string {
  const head = Buffer.from(bytes.subarray(0, 2048)).toString('latin1')
  const [, charset] = /charset=["']?([\w-]+)/i.exec(contentType) ?? /charset=["']?([\w-]+)/i.exec(head) ?? []
  try {
    return new TextDecoder(charset ?? 'utf-8').decode(bytes)
  } catch {
    return new TextDecoder().decode(bytes)
  }
}
