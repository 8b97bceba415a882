import { readLimited } from '#core/sync/http/read_limited.ts'

/** More than any page has before its content begins. */
const longestPage = 2_000_000

/** What a browser says of itself when somebody opens a page. */
export const pageHeaders = {
  Accept: 'text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8',
  'Accept-Language': 'zh-CN,zh;q=0.9,en;q=0.8',
}

interface Wish {
  readonly headers: Readonly<Record<string, string>>
  /** For all of it, in milliseconds. */
  readonly patience: number
  /** False answers with the address to which it would lead. */
  readonly follows?: boolean
  /** In bytes. */
  readonly longest?: number
}

/** What a site has answered, as far as it was read. */
export interface PageAnswer {
  readonly status: number
  readonly contentType: string
  readonly location: string | null
  readonly bytes: Uint8Array
  /** False when there would have been more. */
  readonly isWhole: boolean
}

/**
 * Asks a site for a page, in the time and up to the size that somebody waits for: a page that never ends is cut off, and
 * says by then what it is about.
 */
export async function getPage(
  link: string,
  { headers, patience, follows = true, longest = longestPage }: Wish,
): Promise<PageAnswer> {
  const answer = await fetch(link, {
    headers,
    redirect: follows ? 'follow' : 'manual',
    signal: AbortSignal.timeout(patience),
  })
  return {
    status: answer.status,
    contentType: answer.headers.get('content-type') ?? '',
    location: answer.headers.get('location'),
    ...(await readLimited(longest, answer.body)),
  }
}

/** Fails for a page in another encoding. Half a letter at the place where it was cut off doesn't count. */
export function strictText({ bytes }: PageAnswer): string {
  return new TextDecoder('utf-8', { fatal: true }).decode(bytes, { stream: true })
}

/** As a browser reads it: in the encoding that the site or the page itself names. */
export function readableText({ bytes, contentType }: PageAnswer): string {
  const head = Buffer.from(bytes.subarray(0, 2048)).toString('latin1')
  const [, named] = /charset=["']?([\w-]+)/i.exec(contentType) ?? /charset=["']?([\w-]+)/i.exec(head) ?? []
  try {
    return new TextDecoder(named ?? 'utf-8').decode(bytes)
  } catch {
    return new TextDecoder().decode(bytes)
  }
}
