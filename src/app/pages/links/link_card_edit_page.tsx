/*
 * Shows the form for a link card and hands the finished card to `NavigationHelper.pop` when the
 * user confirms. The state lives in `useLinkCardForm`: the page renders its `fields` and `found`,
 * sends typing to `write` and sends addresses to `fetchInfo`. Typing an address doesn't start a
 * lookup; the paste and fetch buttons do. A lookup that succeeds replaces `found`, which decides
 * whether the preview and the lyrics field appear. The confirm button works while `isReady` holds,
 * that is, with a valid address and no lookup running.
 */
import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { BookOpenIcon } from '@phosphor-icons/react/BookOpen'
import { ClipboardTextIcon } from '@phosphor-icons/react/ClipboardText'
import { LinkIcon } from '@phosphor-icons/react/Link'
import { MusicNotesIcon } from '@phosphor-icons/react/MusicNotes'
import { type ReactNode, type RefObject, useRef, useState } from 'react'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { LinkCardContent } from '#app/editor/link_card/link_card.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppBarTextButton } from '#app/widgets/buttons/app_bar_text_button.tsx'
import { useConfirmDiscard } from '#app/widgets/dialogs/confirm_discard.ts'
import { onEnter } from '#app/widgets/fields/on_enter.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { findLink } from '#common/links/find_link.ts'
import type { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { publisherDetails } from '#common/texts/publisher_details.ts'
import { S } from '#common/texts/s.ts'
import styles from './link_card_edit_page.module.css'
import { type LinkCardField, useLinkCardForm } from './use_link_card_form.ts'

/**
 * Indexed directly with `found.type`, so a new card type needs an entry here, or its preview isn't
 * shown.
 */
const typeIcons = { web: LinkIcon, music: MusicNotesIcon, book: BookOpenIcon }

/** Page to create or edit a link's preview card. Returns the card's data. */
export function LinkCardEditPage({ link }: { readonly link?: SuperLinkData | undefined }) {
  // `fetchInfo` gives up without a lookup while this ref is null, so the empty-looking div must
  // stay mounted.
  const frameContainer = useRef<HTMLDivElement>(null)
  const titleField = useRef<HTMLInputElement>(null)
  const descriptionField = useRef<HTMLTextAreaElement>(null)
  const card = useLinkCardForm(link, frameContainer)
  const { fields, found, isFetching, error, fetchInfo } = card
  // Computed once, on mount. For a new card this is `url`. If a lookup then finds a song, the
  // lyrics field that appears doesn't take the focus away from the user.
  const [firstEmpty] = useState(() => firstEmptyField(fields, link))
  useConfirmDiscard(() => card.isChanged)

  const paste = async () => {
    const address = findLink(await ClipboardHelper.readContent())
    // Without a link in the clipboard, the form stays as it is.
    if (address) await fetchInfo(address)
  }
  // Spread into an input or textarea to bind it to one entry of `fields`. The value comes from the
  // form's state, so text that doesn't go through `write` wouldn't stay in the field.
  const field = (name: LinkCardField) => ({
    value: fields[name],
    autoFocus: name === firstEmpty,
    // For `url`, `write` also clears the error, which was about the previous text.
    onChange: ({ target }: { readonly target: { readonly value: string } }) => card.write(name, target.value),
  })
  // A web card with neither icon nor title would preview nothing but its address, so it is hidden.
  // Songs and books are shown even without a title.
  const isShown = found && (found.type !== 'web' || found.faviconUrl || found.title)
  // Holds a component or a falsy value, so it also serves as the condition for the preview. The
  // capital letter is needed: JSX would take a lowercase name for an HTML tag.
  const TypeIcon = isShown && typeIcons[found.type]
  return (
    <PageScaffold
      appBar={
        <VomoAppBar
          leading={<AppBarTextButton text={S.cancel} onTap={() => NavigationHelper.maybePop()} />}
          title={link ? S.editSuperLink : S.addSuperLink}
          actions={
            <AppBarTextButton
              text={link ? S.save : S.add}
              isMain
              isDisabled={!card.isReady}
              onTap={() => NavigationHelper.pop(card.toCard())}
            />
          }
        />
      }
    >
      <div ref={frameContainer} className={styles.frame} aria-hidden />
      <div className={styles.form}>
        {TypeIcon && (
          <>
            <p className={styles.label}>
              <TypeIcon size={16} /> {S.preview}
            </p>
            {/* The preview has no lyrics, because these have their own text field below. */}
            <LinkCardContent link={{ ...found, lyrics: null }} />
          </>
        )}
        {found?.type === 'music' && (
          <LabelledField text={S.lyrics}>
            <textarea rows={4} placeholder={S.inputLyricsOptional} {...field('lyrics')} />
          </LabelledField>
        )}
        <div className={styles.address}>
          <LabelledField text={S.linkAddress}>
            <input
              type="url"
              inputMode="url"
              placeholder={publisherDetails.exampleLink}
              {...focusNextOnEnter(titleField)}
              {...field('url')}
            />
          </LabelledField>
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
        {error && (
          <p className={styles.error} role="alert">
            {error}
          </p>
        )}
        <LabelledField text={S.linkTitle}>
          <input
            ref={titleField}
            placeholder={S.inputLinkTitle}
            {...focusNextOnEnter(descriptionField)}
            {...field('title')}
          />
        </LabelledField>
        <LabelledField text={S.description}>
          <textarea
            ref={descriptionField}
            rows={3}
            placeholder={S.inputLinkDescriptionOptional}
            {...field('description')}
          />
        </LabelledField>
        <AppSafeBottomSpace />
      </div>
    </PageScaffold>
  )
}

/** Returns the first empty field of the link card's form, which gets the focus. */
function firstEmptyField(
  fields: Readonly<Record<LinkCardField, string>>,
  link: SuperLinkData | undefined,
): LinkCardField | undefined {
  // The order is the order of preference for the focus, not the order on screen, where the lyrics
  // come first.
  const wanted: LinkCardField[] = ['url', 'title', 'description']
  if (link?.type === 'music') wanted.push('lyrics')
  // Text of spaces counts as empty. With an address, the title "News" and the description "  ",
  // the result is `description`. If all are filled, it is undefined and no field gets the focus.
  return wanted.find((name) => fields[name].trim() === '')
}

/** Returns properties for a text field whose Enter key moves the focus to the field `next`. */
function focusNextOnEnter(next: RefObject<HTMLElement | null>) {
  const onKeyDown = onEnter((event) => {
    // Without this, the same key press could also put a line break into the description, which has
    // the focus by then.
    event.preventDefault()
    next.current?.focus()
  })
  // `as const` keeps the type of `enterKeyHint` at the literal 'next', which the input's property
  // requires; a plain string wouldn't fit.
  return { enterKeyHint: 'next', onKeyDown } as const
}

/**
 * The label encloses its field, which ties the two together without an `id`. It should therefore
 * hold a single field.
 */
function LabelledField({ text, children }: { readonly text: string; readonly children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the field is passed as children
    <label className={styles.field}>
      <span className={styles.label}>{text}</span>
      {children}
    </label>
  )
}
