import { type CSSProperties, useCallback, useContext, useState } from 'react'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { CardContext } from '#app/state/entries/card_context.ts'
import type { BoxFit } from '#common/pictures/image_embed_helper.ts'
import { pathToMediaType } from '#common/records/media/path_to_media_type.ts'
import styles from './diary_image.module.css'
import { ImageErrorPlaceholderView } from './image_error_placeholder_view.tsx'
import { useNextSourceAfterCurrentLoad } from './use_next_source_after_current_load.ts'
import { failureTexts, usePictureFailure } from './use_picture_failure.ts'
import { type PixelSize, usePixelSize } from './use_pixel_size.ts'

interface DiaryImageProps {
  /**
   * Path of the picture: a stored file, a file that the user has just picked, a web link, or one of the app's own pictures
   * ("assets/…").
   */
  readonly path: string
  /**
   * Size of the picture in px. Undefined: it fills its parent element. With `auto`, the height follows from the width and the
   * picture's proportions.
   */
  readonly width?: number
  readonly height?: number | 'auto'
  /**
   * How the picture fits into its box. With `fit-width` it is as wide as the box, with `fit-height` as high, whatever the other
   * side needs.
   */
  readonly fit?: BoxFit
  /** Which part of a cropped picture is visible, in the form of the CSS property `object-position`: "50% 0%". */
  readonly position?: string
  readonly radius?: number
  /** Text that describes the picture for screen readers, if no text beside it does. */
  readonly alt?: string
}

/**
 * URL and ratio (width divided by height) of each picture as it was last shown, at any size. It serves as a placeholder until
 * the picture has loaded in the right size.
 */
const placeholders = new Map<string, { readonly address: string; readonly ratio: number }>()

/** Returns the last shown version of a picture as a CSS background, so that another view can use it as a placeholder. */
export const placeholderBackgroundOf = (path: string): string | undefined => {
  const placeholder = placeholders.get(path)
  return placeholder && `url("${placeholder.address}")`
}

/** Stores a small version that the page already has as the placeholder of a picture that wasn't shown yet. */
export function setPlaceholderOf(path: string, address: string, ratio: number): void {
  placeholders.set(path, { address, ratio })
}

/** Number of image pixels per CSS pixel on pages that the user shares as a picture. */
const capturePixelRatio = 3

/**
 * Shows a picture of the diary. The core sends it no larger than it is shown, because a page can have many pictures. When the
 * path changes, as it does once a picked photo is saved, the old picture stays until the new one has loaded.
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
  const [size, measure] = usePixelSize(isShared ? capturePixelRatio : undefined)
  const [ratio, setRatio] = useState<number>()
  const hasAutoHeight = height === 'auto'
  // The path belongs to a video without a thumbnail. The `<video>` element shows one of its first frames.
  const isVideo = pathToMediaType(path) === 'video'
  const urlFor = ({ width, height }: PixelSize) =>
    isVideo
      ? `${mediaUrls.url(path)}#t=0.1`
      : mediaUrls.thumbnailUrl(path, width, hasAutoHeight ? 0 : height, isShared)
  const [source, markSettled] = useNextSourceAfterCurrentLoad(size && urlFor(size))
  const { why, attempt, isAvailable, onError } = usePictureFailure(source)
  // If this browser can't play the video, only a dark background is shown, because other browsers may play it. The page that
  // opens on a tap tells the user.
  const isDark = isVideo && why === 'broken'
  const failure = why && !isDark ? failureTexts[why]() : undefined
  const isWaiting = ratio === undefined && !isDark

  const onLoaded = (width: number, height: number) => {
    setRatio(width / height)
    markSettled()
  }
  // A new photo can get its final path before it was shown for the first time. It keeps the placeholder of its old path.
  const [lastPlaceholder, setLastPlaceholder] = useState(placeholders.get(path))
  const placeholder =
    ratio === undefined && failure === undefined ? (placeholders.get(path) ?? lastPlaceholder) : undefined
  if (placeholder && placeholder !== lastPlaceholder) setLastPlaceholder(placeholder)
  const onFailed = () => {
    void onError()
    markSettled()
  }
  // A cached picture is already complete before its `load` event. Reading its size here keeps a list from flickering when it is
  // rendered again.
  const pictureRef = useCallback((picture: HTMLImageElement | HTMLVideoElement | null) => {
    if (picture instanceof HTMLImageElement && picture.complete && picture.naturalWidth > 0)
      setRatio(picture.naturalWidth / picture.naturalHeight)
    // Cancels the download of a picture that is no longer shown. Otherwise the visible pictures would have to wait for all
    // those that the user has scrolled past.
    return () => picture?.removeAttribute('src')
  }, [])
  const picture = {
    ref: pictureRef,
    className: styles.picture,
    style: {
      objectFit: size && ratio ? cssFit(fit, ratio / size.ratio) : undefined,
      objectPosition: position,
    },
    src: isAvailable ? source : undefined,
    onError: onFailed,
  }
  return (
    <span
      ref={measure}
      className={styles.box}
      data-high={hasAutoHeight}
      data-waiting={isWaiting}
      data-failed={failure !== undefined}
      data-video={isVideo}
      aria-busy={isWaiting && failure === undefined}
      style={{
        width,
        height,
        borderRadius: radius,
        ...(placeholder && {
          backgroundImage: `url("${placeholder.address}")`,
          backgroundSize: fit === 'contain' ? 'contain' : 'cover',
          backgroundPosition: position ?? 'center',
          aspectRatio: hasAutoHeight ? placeholder.ratio : undefined,
        }),
      }}
    >
      {failure !== undefined ? (
        <ImageErrorPlaceholderView text={failure} />
      ) : !source ? null : isVideo ? (
        <video
          key={attempt}
          {...picture}
          preload="metadata"
          muted
          playsInline
          onLoadedMetadata={({ currentTarget: video }) => onLoaded(video.videoWidth, video.videoHeight)}
        />
      ) : (
        <img
          key={attempt}
          {...picture}
          alt={alt}
          draggable={false}
          decoding="sync"
          onLoad={({ currentTarget: { naturalWidth, naturalHeight, currentSrc: address } }) => {
            onLoaded(naturalWidth, naturalHeight)
            // The URL of a picked file (`blob:`) becomes invalid when the user leaves its entry, so it can't serve as a
            // placeholder.
            if (!address.startsWith('blob:')) setPlaceholderOf(path, address, naturalWidth / naturalHeight)
          }}
        />
      )}
    </span>
  )
}

/**
 * Returns the CSS `object-fit` of a picture. `relativeRatio` is the picture's ratio of width to height, divided by that of its
 * box.
 */
function cssFit(fit: BoxFit, relativeRatio: number): CSSProperties['objectFit'] {
  // A thumbnail consists of whole pixels, so it seldom has exactly the proportions of its box. Without this tolerance there
  // would be a gap of one pixel, which flattens the round corners.
  const [isWider, isHigher] = [relativeRatio > 1.01, relativeRatio < 0.99]
  if (fit === 'contain') return isWider || isHigher ? 'contain' : 'cover'
  if (fit === 'fit-width') return isWider ? 'contain' : 'cover'
  if (fit === 'fit-height') return isHigher ? 'contain' : 'cover'
  return fit
}
