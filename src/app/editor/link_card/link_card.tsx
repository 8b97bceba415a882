import { BookOpenIcon } from '@phosphor-icons/react/BookOpen'
import { MusicNoteIcon } from '@phosphor-icons/react/MusicNote'
import { PencilSimpleIcon } from '@phosphor-icons/react/PencilSimple'
import { StarIcon } from '@phosphor-icons/react/Star'
import { TrashIcon } from '@phosphor-icons/react/Trash'
import { WarningCircleIcon } from '@phosphor-icons/react/WarningCircle'
import { openInBrowser } from '#app/device/external_link.ts'
import { getDomain } from '#common/links/favicon_and_image_urls.ts'
import { SuperLinkData } from '#common/records/links/super_link_data.ts'
import { S } from '#common/texts/s.ts'
import styles from './link_card.module.css'
import { songOrBookCardColors } from './song_or_book_card_colors.ts'
import { WebPicture } from './web_picture.tsx'

interface Props {
  /** Value of the link card, as it is stored in the entry. */
  readonly text: unknown
  readonly onEdit?: (link: SuperLinkData) => void
  readonly onDelete?: () => void
}

/** Card of a link in an entry's text: a web page, a song or a book. */
export function LinkCard({ text, onEdit, onDelete }: Props) {
  const link = linkOf(text)
  if (!link) {
    return (
      <span className={styles.unreadable}>
        <WarningCircleIcon size={16} />
        {S.linkLoadFailed}
      </span>
    )
  }
  return (
    <span className={styles.root}>
      <LinkCardContent link={link} onTap={() => openInBrowser(link.url)} />
      {onEdit && onDelete && (
        <span className={styles.actions} data-inside={link.type === 'web'}>
          <button type="button" aria-label={S.edit} onClick={() => onEdit(link)}>
            <PencilSimpleIcon size={18} />
          </button>
          <button type="button" aria-label={S.delete} onClick={onDelete}>
            <TrashIcon size={18} />
          </button>
        </span>
      )}
    </span>
  )
}

function linkOf(text: unknown): SuperLinkData | undefined {
  try {
    return SuperLinkData.fromString(String(text))
  } catch {
    return undefined
  }
}

interface FaceProps {
  readonly link: SuperLinkData
  readonly onTap?: () => void
}

export function LinkCardContent({ link, onTap }: FaceProps) {
  const { type, title, url } = link
  const Face = { web: Web, music: Song, book: Book }[type]
  return (
    <span
      className={styles.card}
      data-type={type}
      style={type === 'web' ? undefined : songOrBookCardColors(link)}
    >
      {onTap && (
        <button type="button" className={styles.open} aria-label={title || getDomain(url)} onClick={onTap} />
      )}
      <Face {...link} />
    </span>
  )
}

function Web({ title, description, faviconUrl, url }: SuperLinkData) {
  const host = getDomain(url)
  return (
    <>
      <span className={styles.title}>{title || host}</span>
      {description && <span className={styles.description}>{description}</span>}
      <span className={styles.site}>
        {faviconUrl && <WebPicture key={faviconUrl} address={faviconUrl} className={styles.icon} />}
        <span className={styles.host}>{host}</span>
      </span>
    </>
  )
}

function Song({ title, description, coverUrl, faviconUrl, lyrics }: SuperLinkData) {
  return (
    <>
      <span className={styles.row}>
        {coverUrl !== null && (
          <span className={styles.cover}>
            <WebPicture key={coverUrl} address={coverUrl} fallback={<MusicNoteIcon size={30} />} />
          </span>
        )}
        <span className={styles.details}>
          <span className={styles.title}>{title ?? S.unknownSong}</span>
          <span className={styles.creator}>{description ?? S.unknownArtist}</span>
        </span>
      </span>
      {lyrics?.trim() && <span className={styles.lyrics}>{lyrics.trim()}</span>}
      {faviconUrl && <WebPicture key={faviconUrl} address={faviconUrl} className={styles.badge} />}
    </>
  )
}

function Book({ title, description, coverUrl, faviconUrl, rating }: SuperLinkData) {
  return (
    <>
      <span className={styles.bookCover}>
        {coverUrl === null ? (
          <BookOpenIcon size={28} />
        ) : (
          <WebPicture key={coverUrl} address={coverUrl} fallback={<BookOpenIcon size={28} />} />
        )}
      </span>
      <span className={styles.details}>
        <span className={styles.title}>{title ?? S.unknownBook}</span>
        <span className={styles.row}>
          <span className={styles.creator}>{description ?? S.unknownAuthor}</span>
          {rating && (
            <span className={styles.rating}>
              <StarIcon size={10} weight="fill" />
              {rating}
            </span>
          )}
        </span>
      </span>
      {faviconUrl && <WebPicture key={faviconUrl} address={faviconUrl} className={styles.badge} />}
    </>
  )
}
