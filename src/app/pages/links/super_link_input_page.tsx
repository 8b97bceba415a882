/*
 * Lets the user enter an address, look up what it leads to, correct the result and return it as a
 * card through `NavigationHelper.pop`. Two states work together: `found` is the last card known,
 * and `fields` is the text in the form. `fetchInfo` checks the address, calls `lookUp` and passes
 * the result to `show`, or keeps the typed text if the page told nothing. Since look-ups can
 * overlap, each takes a number from `latest` and may change the state afterwards only while that
 * number is the newest. `end` finally lays `fields` over `found`.
 */
import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { BookOpenIcon } from '@phosphor-icons/react/BookOpen'
import { ClipboardTextIcon } from '@phosphor-icons/react/ClipboardText'
import { LinkIcon } from '@phosphor-icons/react/Link'
import { MusicNotesIcon } from '@phosphor-icons/react/MusicNotes'
import { type ReactNode, type RefObject, useRef, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { LinkFace } from '#app/editor/link_card/link_card.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { BarButton } from '#app/widgets/buttons/bar_button.tsx'
import { useAskBeforeLoss } from '#app/widgets/dialogs/ask_before_loss.ts'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { LinkText } from '#common/links/link_text.ts'
import { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { isSame } from '#common/records/same.ts'
import { buildSettings } from '#common/texts/build_settings.ts'
import { S } from '#common/texts/s.ts'
import { lookUp } from './look_up.ts'
import styles from './super_link_input_page.module.css'

type FieldName = 'url' | 'title' | 'description' | 'lyrics'
type Fields = Readonly<Record<FieldName, string>>

/**
 * Missing values become '' because the inputs are controlled and need a string. The result also
 * serves as the baseline that shows which fields the user has changed.
 */
const fieldsOf = (link: SuperLinkData | undefined): Fields => ({
  url: link?.url ?? '',
  title: link?.title ?? '',
  description: link?.description ?? '',
  lyrics: link?.lyrics ?? '',
})

/** The page can't be reached, or tells nothing: then what somebody has typed stays. */
const saysNothing = ({ type, title, description, coverUrl }: SuperLinkData) =>
  type === 'web' && !title && !description && !coverUrl

const signs = { web: LinkIcon, music: MusicNotesIcon, book: BookOpenIcon }

/** Where a link becomes a card, or a card is changed. Answers with what the card is to hold. */
export function SuperLinkInputPage({ link }: { readonly link?: SuperLinkData | undefined }) {
  const room = useRef<HTMLDivElement>(null)
  const titleField = useRef<HTMLInputElement>(null)
  const descriptionField = useRef<HTMLTextAreaElement>(null)
  const [fields, setFields] = useState(() => fieldsOf(link))
  // Starts as the card being edited and is undefined for a new one. Typing doesn't change it; only
  // look-ups do.
  const [found, setFound] = useState(link)
  const [isFetching, setFetching] = useState(false)
  const [complaint, complain] = useState<string>()
  /** Of several look-ups only the last one counts. */
  const latest = useRef(0)
  const [firstEmpty] = useState(() => emptyField(fields, link))
  // Compared with `found`, not with `link`: text that a look-up has filled in doesn't count as a
  // change until somebody edits it.
  useAskBeforeLoss(() => !isSame(fields, fieldsOf(found)))

  const url = fields.url.trim()
  const isSong = found?.type === 'music'
  // No title is needed to finish, only a valid address and no look-up in progress.
  const mayEnd = !isFetching && LinkText.complaint(url) === undefined

  const show = async (card: SuperLinkData, turn: number) => {
    const isMusic = card.type === 'music'
    setFound(card)
    // Lyrics that somebody has typed, perhaps while the page was read, are worth more than found ones.
    setFields(({ lyrics }) => ({ ...fieldsOf(card), ...(isMusic && lyrics.trim() !== '' && { lyrics }) }))
    // Only songs with a cover get a colour; for others the card is complete here.
    if (!isMusic || !card.coverUrl) return
    const primaryColor = await core.links.coverColor(card.coverUrl)
    // The colour arrives after the card is already on screen. A newer look-up may have started
    // meanwhile, and its card must not be overwritten with this one.
    if (primaryColor !== null && turn === latest.current) setFound({ ...card, primaryColor })
  }
  const fetchInfo = async (text: string) => {
    // Takes the link out of a longer text. If there is none, the trimmed text goes on, so that
    // `complaint` can judge it.
    const address = LinkText.linkIn(text) ?? text.trim()
    setFields((now) => ({ ...now, url: address }))
    const wrong = LinkText.complaint(address)
    // Also removes an earlier complaint when the address is fine, as `wrong` is undefined then.
    complain(wrong)
    if (wrong !== undefined || !room.current) return
    // The paste button stays active during a look-up, so two can run at once. If the first has
    // turn 1 and the second turn 2, the first finds `latest` at 2 when it returns and is dropped.
    const turn = ++latest.current
    setFetching(true)
    try {
      const card = await lookUp(address, room.current)
      if (turn !== latest.current) return
      // Not awaited, so `isFetching` ends without waiting for the cover's colour.
      if (!saysNothing(card)) return void show(card, turn)
      complain(S.linkInfoFailedManualInput)
      setFound(card)
      // `found` is still the card from before this look-up here, because `setFound` doesn't change
      // the constant of the running render.
      const before = fieldsOf(found)
      // Text that equals the old card's came from that card and is cleared; anything else was
      // typed and stays. With the old title "Song A", a field holding "Song A" becomes '', while
      // "My song" is kept.
      const typed = (now: Fields, name: FieldName) => (now[name] === before[name] ? '' : now[name])
      setFields((now) => ({ ...now, title: typed(now, 'title'), description: typed(now, 'description') }))
    } catch {
      if (turn === latest.current) complain(S.linkInfoFailedManualInput)
    } finally {
      // An outdated look-up must leave this alone, or the button would be released while the newer
      // one is still running.
      if (turn === latest.current) setFetching(false)
    }
  }
  const paste = async () => {
    const address = LinkText.linkIn(await ClipboardHelper.readContent())
    if (address) await fetchInfo(address)
  }
  const end = () => {
    const [title, description] = [fields.title.trim(), fields.description.trim()]
    // A card can be finished without any look-up; it is then built from the address alone.
    const before = found ?? SuperLinkData.of({ url })
    // An emptied title or description falls back to the one in `before`, but emptied lyrics of a
    // song become null, so lyrics can be removed. `url` follows the spread so that the address in
    // the field wins.
    NavigationHelper.pop({
      ...before,
      url,
      title: title || before.title,
      description: description || before.description,
      lyrics: isSong ? fields.lyrics.trim() || null : before.lyrics,
    })
  }
  const field = (name: FieldName) => ({
    value: fields[name],
    autoFocus: name === firstEmpty,
    onChange: ({ target }: { readonly target: { readonly value: string } }) => {
      if (name === 'url') complain(undefined)
      // Builds on the newest state, since a look-up may have changed other fields in the meantime.
      setFields((now) => ({ ...now, [name]: target.value }))
    },
  })
  const isShown = found && (found.type !== 'web' || found.faviconUrl || found.title)
  const Sign = isShown && signs[found.type]
  return (
    <PageScaffold
      appBar={
        <VomoAppBar
          leading={<BarButton text={S.cancel} onTap={() => NavigationHelper.maybePop()} />}
          title={link ? S.editSuperLink : S.addSuperLink}
          actions={<BarButton text={link ? S.save : S.add} isMain isIdle={!mayEnd} onTap={end} />}
        />
      }
    >
      <div ref={room} className={styles.frame} aria-hidden />
      <div className={styles.form}>
        {Sign && (
          <>
            <p className={styles.label}>
              <Sign size={16} /> {S.preview}
            </p>
            {/* The lyrics stand below, where they can be changed. */}
            <LinkFace link={{ ...found, lyrics: null }} />
          </>
        )}
        {isSong && (
          <Labelled text={S.lyrics}>
            <textarea rows={4} placeholder={S.inputLyricsOptional} {...field('lyrics')} />
          </Labelled>
        )}
        <div className={styles.address}>
          <Labelled text={S.linkAddress}>
            <input
              type="url"
              inputMode="url"
              placeholder={buildSettings.exampleLink}
              {...leadsTo(titleField)}
              {...field('url')}
            />
          </Labelled>
          <button type="button" className={styles.paste} aria-label={S.pasteLink} onClick={paste}>
            <ClipboardTextIcon size={20} />
          </button>
        </div>
        <button
          type="button"
          className={styles.fetch}
          disabled={isFetching}
          onClick={() => void fetchInfo(fields.url)}
        >
          <ArrowsClockwiseIcon size={18} weight="bold" />
          {isFetching ? S.gettingLinkInfo : S.getLinkInfo}
        </button>
        {complaint && (
          <p className={styles.complaint} role="alert">
            {complaint}
          </p>
        )}
        <Labelled text={S.linkTitle}>
          <input
            ref={titleField}
            placeholder={S.inputLinkTitle}
            {...leadsTo(descriptionField)}
            {...field('title')}
          />
        </Labelled>
        <Labelled text={S.description}>
          <textarea
            ref={descriptionField}
            rows={3}
            placeholder={S.inputLinkDescriptionOptional}
            {...field('description')}
          />
        </Labelled>
        <AppSafeBottomSpace />
      </div>
    </PageScaffold>
  )
}

/** Where one has to write next. */
function emptyField(fields: Fields, link: SuperLinkData | undefined): FieldName | undefined {
  const wanted: FieldName[] = ['url', 'title', 'description']
  if (link?.type === 'music') wanted.push('lyrics')
  // Undefined if nothing is empty; then no field asks for the focus.
  return wanted.find((name) => fields[name].trim() === '')
}

/** The keyboard's key for "next" goes there. */
function leadsTo(next: RefObject<HTMLElement | null>) {
  const onKeyDown = onEnter((event) => {
    // Keeps the key press from also adding a line break to the description once the focus is
    // there.
    event.preventDefault()
    next.current?.focus()
  })
  return { enterKeyHint: 'next', onKeyDown } as const
}

function Labelled({ text, children }: { readonly text: string; readonly children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the field is what it holds
    <label className={styles.field}>
      <span className={styles.label}>{text}</span>
      {children}
    </label>
  )
}
