import { Parser } from 'htmlparser2'

export interface DavEntry {
  readonly name: string
  readonly isFolder: boolean
  /** -1 if the server doesn't tell it. */
  readonly size: number
  readonly createTime: number
}

/** Body of a PROPFIND request. */
export const propfindBody =
  '<?xml version="1.0" encoding="utf-8"?><propfind xmlns="DAV:"><prop>' +
  '<resourcetype/><getcontentlength/><creationdate/><getlastmodified/></prop></propfind>'

/** Limits of a listing. A server that never stops would otherwise fill the memory. */
export const maxEntries = 1_000_000
const [longestListing, longestFact] = [1_000_000_000, 10_000]

/**
 * Parses a server's listing while it arrives. With 50,000 files it has dozens of megabytes, and parsing it at once would block
 * the process.
 */
export async function readListing(pieces: AsyncIterable<Uint8Array>): Promise<DavEntry[]> {
  const entries: DavEntry[] = []
  let facts: Record<string, string> = {}
  let place = ''
  let isOver = false
  const parser = new Parser(
    {
      onopentagname(tag) {
        place = localName(tag)
        if (place === 'response') facts = {}
        if (place === 'collection') facts.collection = 'yes'
      },
      ontext(text) {
        const known = facts[place] ?? ''
        if (known.length < longestFact) facts[place] = known + text
      },
      onclosetag(tag) {
        // The parser closes open tags at the end, so the listing was cut off. It must not be used, because the other photos
        // would seem to be missing.
        if (isOver) throw new Error('The listing has broken off')
        place = ''
        if (localName(tag) === 'response') entries.push(entryOf(facts))
      },
    },
    { xmlMode: true },
  )
  const decoder = new TextDecoder()
  let length = 0
  for await (const piece of pieces) {
    parser.write(decoder.decode(piece, { stream: true }))
    length += piece.length
    if (length > longestListing || entries.length > maxEntries) throw new Error('The listing has no end')
  }
  isOver = true
  parser.end()
  return entries
}

/** Removes the namespace prefix, which each server chooses: D:href, d:href, lp1:getcontentlength. */
const localName = (tag: string) => tag.slice(tag.indexOf(':') + 1).toLowerCase()

function entryOf(facts: Readonly<Record<string, string>>): DavEntry {
  const segments = (facts.href ?? '').trim().split('/').filter(Boolean)
  return {
    name: decoded(segments.at(-1) ?? ''),
    isFolder: facts.collection === 'yes',
    size: /^\s*\d+\s*$/.test(facts.getcontentlength ?? '') ? Number(facts.getcontentlength) : -1,
    createTime: Date.parse(facts.creationdate ?? '') || Date.parse(facts.getlastmodified ?? '') || 0,
  }
}

/** Decodes a name from a URL. Some servers don't encode a % in names. */
function decoded(name: string): string {
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}
