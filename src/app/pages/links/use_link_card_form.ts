import { type RefObject, useRef, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { findLink, linkValidationError } from '#common/links/find_link.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { S } from '#common/texts/s.ts'
import { fetchLinkPreview } from './fetch_link_preview.ts'

export type LinkCardField = 'url' | 'title' | 'description' | 'lyrics'
type Fields = Readonly<Record<LinkCardField, string>>

const fieldsOf = (link: SuperLinkData | undefined): Fields => ({
  url: link?.url ?? '',
  title: link?.title ?? '',
  description: link?.description ?? '',
  lyrics: link?.lyrics ?? '',
})

/**
 * Whether no metadata was found for a link, for example because the page can't be reached. Then the title and description that
 * the user has typed stay.
 */
const isEmptyPreview = ({ type, title, description, coverUrl }: SuperLinkData) =>
  type === 'web' && !title && !description && !coverUrl

/**
 * State of a link card that the user is editing: the metadata found for the link, and the user's changes. Linked pages are
 * loaded inside `frameContainer`.
 */
export function useLinkCardForm(
  link: SuperLinkData | undefined,
  frameContainer: RefObject<HTMLElement | null>,
) {
  const [fields, setFields] = useState(() => fieldsOf(link))
  const [found, setFound] = useState(link)
  const [isFetching, setFetching] = useState(false)
  const [error, setError] = useState<string>()
  /** Number of the latest metadata lookup. Results of earlier lookups are ignored. */
  const latestLookup = useRef(0)
  const url = fields.url.trim()

  const show = async (card: SuperLinkData, lookup: number) => {
    const isMusic = card.type === 'music'
    setFound(card)
    // Song lyrics that the user has typed, perhaps during the lookup, are kept.
    setFields(({ lyrics }) => ({ ...fieldsOf(card), ...(isMusic && lyrics.trim() !== '' && { lyrics }) }))
    if (!isMusic || !card.coverUrl) return
    const primaryColor = await core.links.coverColor(card.coverUrl)
    if (primaryColor !== null && lookup === latestLookup.current) setFound({ ...card, primaryColor })
  }
  const showEmptyPreview = (card: SuperLinkData) => {
    setError(S.linkInfoFailedManualInput)
    setFound(card)
    const original = fieldsOf(found)
    const typed = (now: Fields, name: LinkCardField) => (now[name] === original[name] ? '' : now[name])
    setFields((now) => ({ ...now, title: typed(now, 'title'), description: typed(now, 'description') }))
  }
  return {
    fields,
    found,
    isFetching,
    error,
    isChanged: !isDeepEqual(fields, fieldsOf(found)),
    isReady: !isFetching && linkValidationError(url) === undefined,

    write(name: LinkCardField, text: string) {
      if (name === 'url') setError(undefined)
      setFields((now) => ({ ...now, [name]: text }))
    },
    async fetchInfo(text: string) {
      const address = findLink(text) ?? text.trim()
      setFields((now) => ({ ...now, url: address }))
      const urlError = linkValidationError(address)
      setError(urlError)
      if (urlError !== undefined || !frameContainer.current) return
      const lookup = ++latestLookup.current
      setFetching(true)
      try {
        const card = await fetchLinkPreview(address, frameContainer.current)
        if (lookup !== latestLookup.current) return
        if (isEmptyPreview(card)) showEmptyPreview(card)
        else void show(card, lookup)
      } catch {
        if (lookup === latestLookup.current) setError(S.linkInfoFailedManualInput)
      } finally {
        if (lookup === latestLookup.current) setFetching(false)
      }
    },
    /**
     * Returns the edited link card. If the user has emptied the title or description, the card keeps the one found for the
     * link.
     */
    toCard(): SuperLinkData {
      const original = found ?? SuperLinkData.of({ url })
      return {
        ...original,
        url,
        title: fields.title.trim() || original.title,
        description: fields.description.trim() || original.description,
        lyrics: original.type === 'music' ? fields.lyrics.trim() || null : original.lyrics,
      }
    },
  }
}
