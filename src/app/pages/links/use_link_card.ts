import { type RefObject, useRef, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { LinkText } from '#common/links/link_text.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { S } from '#common/texts/s.ts'
import { fetchLinkPreview } from './fetch_link_preview.ts'

export type FieldName = 'url' | 'title' | 'description' | 'lyrics'
type Fields = Readonly<Record<FieldName, string>>

const fieldsOf = (link: SuperLinkData | undefined): Fields => ({
  url: link?.url ?? '',
  title: link?.title ?? '',
  description: link?.description ?? '',
  lyrics: link?.lyrics ?? '',
})

/** The page can't be reached, or tells nothing: then what somebody has typed stays. */
const saysNothing = ({ type, title, description, coverUrl }: SuperLinkData) =>
  type === 'web' && !title && !description && !coverUrl

/** A card on its way: what its page says of itself, and what the person writes over that. `room` is where pages are read. */
export function useLinkCard(link: SuperLinkData | undefined, room: RefObject<HTMLElement | null>) {
  const [fields, setFields] = useState(() => fieldsOf(link))
  const [found, setFound] = useState(link)
  const [isFetching, setFetching] = useState(false)
  const [complaint, complain] = useState<string>()
  /** Of several look-ups only the last one counts. */
  const latest = useRef(0)
  const url = fields.url.trim()

  const show = async (card: SuperLinkData, turn: number) => {
    const isMusic = card.type === 'music'
    setFound(card)
    // Lyrics that somebody has typed, perhaps while the page was read, are worth more than found ones.
    setFields(({ lyrics }) => ({ ...fieldsOf(card), ...(isMusic && lyrics.trim() !== '' && { lyrics }) }))
    if (!isMusic || !card.coverUrl) return
    const primaryColor = await core.links.coverColor(card.coverUrl)
    if (primaryColor !== null && turn === latest.current) setFound({ ...card, primaryColor })
  }
  const showNothing = (card: SuperLinkData) => {
    complain(S.linkInfoFailedManualInput)
    setFound(card)
    const before = fieldsOf(found)
    const typed = (now: Fields, name: FieldName) => (now[name] === before[name] ? '' : now[name])
    setFields((now) => ({ ...now, title: typed(now, 'title'), description: typed(now, 'description') }))
  }
  return {
    fields,
    found,
    isFetching,
    complaint,
    isChanged: !isDeepEqual(fields, fieldsOf(found)),
    isReady: !isFetching && LinkText.complaint(url) === undefined,

    write(name: FieldName, text: string) {
      if (name === 'url') complain(undefined)
      setFields((now) => ({ ...now, [name]: text }))
    },
    async fetchInfo(text: string) {
      const address = LinkText.linkIn(text) ?? text.trim()
      setFields((now) => ({ ...now, url: address }))
      const wrong = LinkText.complaint(address)
      complain(wrong)
      if (wrong !== undefined || !room.current) return
      const turn = ++latest.current
      setFetching(true)
      try {
        const card = await fetchLinkPreview(address, room.current)
        if (turn !== latest.current) return
        if (saysNothing(card)) showNothing(card)
        else void show(card, turn)
      } catch {
        if (turn === latest.current) complain(S.linkInfoFailedManualInput)
      } finally {
        if (turn === latest.current) setFetching(false)
      }
    },
    /** A field that was emptied leaves what was found. */
    whole(): SuperLinkData {
      const before = found ?? SuperLinkData.of({ url })
      return {
        ...before,
        url,
        title: fields.title.trim() || before.title,
        description: fields.description.trim() || before.description,
        lyrics: before.type === 'music' ? fields.lyrics.trim() || null : before.lyrics,
      }
    },
  }
}
