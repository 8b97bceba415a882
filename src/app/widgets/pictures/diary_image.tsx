import { useCallback, useContext, useState } from 'react'
import { media } from '#app/bridge/media.ts'
import { CardContext } from '#app/state/entries/card_context.ts'
import type { BoxFit } from '#common/pictures/image_embed_helper.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import styles from './diary_image.module.css'
import { ImageErrorPlaceholderView } from './image_error_placeholder_view.tsx'
import { useLoadedSource } from './use_loaded_source.ts'
import { failureTexts, usePictureFailure } from './use_picture_failure.ts'
import { type PixelSize, usePixelSize } from './use_pixel_size.ts'

export interface DiaryImageProps {
  /** As the diary stores it, or as it was picked; a web link; one of the diary's own pictures ("assets/…"). */
  readonly path: string
  /** The room, in points. Left out, it is the one that the surroundings give. `auto` is as high as the picture. */
  readonly width?: number
  readonly height?: number | 'auto'
  /** `fit-width` and `fit-height` make it as wide or as high as its room, whatever the other side needs. */
  readonly fit?: BoxFit
  /** Which part of the picture is seen when it is cut, as CSS has it: "50% 0%". */
  readonly position?: string
  readonly radius?: number
  /** What a screen reader says, where no words beside the picture say it. */
  readonly alt?: string
}

/** How each picture was drawn last, at whatever size: that stands in until the right one is there. */
const drawnLast = new Map<string, { readonly address: string; readonly ratio: number }>()

/** The picture as it was drawn last, for a CSS background: another view of it can stand in until its own is there. */
export const lastDrawn = (path: string): string | undefined => {
  const known = drawnLast.get(path)
  return known && `url("${known.address}")`
}

/** A small picture that the page has already stands in until the first one is there. */
export function setPlaceholderImage(path: string, address: string, ratio: number): void {
  drawnLast.set(path, { address, ratio })
}

/** A page that becomes a picture is drawn with three pixels for each point. */
const sharedRatio = 3

/**
 * A picture of the diary, sent by the core no larger than it is drawn: a page may be full of them. When the path
 * changes, as that of a picked photo does once it is saved, the old picture stays until the new one is there.
 */
export function DiaryImage({
  path,
  width,
  height,
  fit = 'cover',
  position,
  radius = 6,
  alt = '',
}: DiaryImageProps) {
  const isShared = useContext(CardContext)?.diariesType === 'share'
  const [room, measure] = usePixelSize(isShared ? sharedRatio : undefined)
  const [ratio, setRatio] = useState<number>()
  const isHighAsPicture = height === 'auto'
  // A film that came from another diary has no still of its own.
  const isFilm = pathToMediaType(path) === 'video'
  const addressFor = ({ width, height }: PixelSize) =>
    isFilm ? `${media.url(path)}#t=0.1` : media.stillUrl(path, width, isHighAsPicture ? 0 : height, isShared)
  const [source, arrive] = useLoadedSource(room && addressFor(room))
  const { why, onError } = usePictureFailure(source)
  // Other browsers play it, and the page that opens says why this one doesn't: here its dark ground is left.
  const isDark = isFilm && why === 'broken'
  const failure = why && !isDark ? failureTexts[why]() : undefined
  const isWaiting = ratio === undefined && !isDark

  const arrives = (width: number, height: number) => {
    setRatio(width / height)
    arrive()
  }
  // A new photo may get its place in the diary before it was drawn for the first time.
  const [lastKnown, know] = useState(drawnLast.get(path))
  const known = ratio === undefined && failure === undefined ? (drawnLast.get(path) ?? lastKnown) : undefined
  if (known && known !== lastKnown) know(known)
  const fails = () => {
    void onError()
    arrive()
  }
  // A picture that the browser still has is there before it says so: else a list that is drawn anew would flicker.
  const appears = useCallback((picture: HTMLImageElement | HTMLVideoElement | null) => {
    if (picture instanceof HTMLImageElement && picture.complete && picture.naturalWidth > 0)
      setRatio(picture.naturalWidth / picture.naturalHeight)
    // Else whoever scrolls on has to wait for the pictures of all that has gone by.
    return () => picture?.removeAttribute('src')
  }, [])
  const picture = {
    ref: appears,
    className: styles.picture,
    style: {
      objectFit: room && ratio ? cssFit(fit, ratio > room.width / room.height) : undefined,
      objectPosition: position,
    },
    src: source,
    onError: fails,
  }
  return (
    <span
      ref={measure}
      className={styles.room}
      data-high={isHighAsPicture}
      data-waiting={isWaiting}
      data-failed={failure !== undefined}
      data-film={isFilm}
      aria-busy={isWaiting && failure === undefined}
      style={{
        width,
        height,
        borderRadius: radius,
        ...(known && {
          backgroundImage: `url("${known.address}")`,
          backgroundSize: fit === 'contain' ? 'contain' : 'cover',
          backgroundPosition: position ?? 'center',
          aspectRatio: isHighAsPicture ? known.ratio : undefined,
        }),
      }}
    >
      {failure !== undefined ? (
        <ImageErrorPlaceholderView text={failure} />
      ) : !source ? null : isFilm ? (
        <video
          {...picture}
          preload="metadata"
          muted
          playsInline
          onLoadedMetadata={({ currentTarget: film }) => arrives(film.videoWidth, film.videoHeight)}
        />
      ) : (
        <img
          {...picture}
          alt={alt}
          draggable={false}
          decoding="sync"
          onLoad={({ currentTarget: { naturalWidth, naturalHeight, currentSrc: address } }) => {
            arrives(naturalWidth, naturalHeight)
            // That of a picked file ends with its entry.
            if (!address.startsWith('blob:')) setPlaceholderImage(path, address, naturalWidth / naturalHeight)
          }}
        />
      )}
    </span>
  )
}

function cssFit(fit: BoxFit, isWiderThanRoom: boolean) {
  if (fit === 'fit-width') return isWiderThanRoom ? 'contain' : 'cover'
  if (fit === 'fit-height') return isWiderThanRoom ? 'cover' : 'contain'
  return fit
}
