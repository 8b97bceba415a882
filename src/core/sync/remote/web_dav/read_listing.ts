import { Parser } from 'htmlparser2'

export interface DavEntry {
  readonly name: string
  readonly isFolder: boolean
  /** Size of the file in bytes, or -1 if the server doesn't tell it. */
  readonly size: number
  readonly createTime: number
}

/** Body of a PROPFIND request, which asks a WebDAV server for the files in a folder. */
export const propfindBody =
  '<?xml version="1.0" encoding="utf-8"?><propfind xmlns="DAV:"><prop>' +
  '<resourcetype/><getcontentlength/><creationdate/><getlastmodified/></prop></propfind>'

/** Limits for the list of files that a server sends. A server that never stops would otherwise fill the memory. */
export const maxEntries = 1_000_000
const [maxListingLength, maxValueLength] = [1_000_000_000, 10_000]

/**
 * Parses a server's list of files while it arrives. With 50,000 files it has dozens of megabytes, and parsing it at once would
 * block the process.
 */
export async function readListing(chunks: AsyncIterable<Uint8Array>): Promise<DavEntry[]> {
  const entries: DavEntry[] = []
  let values: Record<string, string> = {}
  let currentTag = ''
  let isAtEnd = false
  const parser = new Parser(
    {
      onopentagname(tag) {
        currentTag = localName(tag)
        if (currentTag === 'response') values = {}
        if (currentTag === 'collection') values.collection = 'yes'
      },
      ontext(text) {
        const known = values[currentTag] ?? ''
        if (known.length < maxValueLength) values[currentTag] = known + text
      },
      onclosetag(tag) {
        // At the end, the parser closes tags that are still open. So the list of files was cut off. It must not be used,
        // because the other photos would seem to be missing.
        if (isAtEnd) throw new Error('The listing is incomplete')
        currentTag = ''
        if (localName(tag) === 'response') entries.push(toEntry(values))
      },
    },
    { xmlMode: true },
  )
  const decoder = new TextDecoder()
  let length = 0
  for await (const chunk of chunks) {
    parser.write(decoder.decode(chunk, { stream: true }))
    length += chunk.length
    if (length > maxListingLength || entries.length > maxEntries) throw new Error('The listing is too long')
  }
  isAtEnd = true
  parser.end()
  return entries
}

/** Removes the namespace prefix of an XML tag, which each server chooses: D:href, d:href, lp1:getcontentlength. */
const localName = (tag: string) => tag.slice(tag.indexOf(':') + 1).toLowerCase()

function toEntry(values: Readonly<Record<string, string>>): DavEntry {
  const segments = (values.href ?? '').trim().split('/').filter(Boolean)
  return {
    name: decodeName(segments.at(-1) ?? ''),
    isFolder: values.collection === 'yes',
    size: /^\s*\d+\s*$/.test(values.getcontentlength ?? '') ? Number(values.getcontentlength) : -1,
    createTime: Date.parse(values.creationdate ?? '') || Date.parse(values.getlastmodified ?? '') || 0,
  }
}

/** Decodes a file name from a URL. Some servers don't encode a % in names. */
function decodeName(name: string): string {
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}
