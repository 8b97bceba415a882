/*
 * Shows a popover that closes with one answer, a PhotoSource telling where new pictures should
 * come from. The album, link and camera buttons close it at once, while taps on recent photos only
 * collect paths until the confirm button sends the matching photos. Both ways end in the same
 * close helper, which hands the result to whoever opened the page. The recent photos come as a
 * promise, so the rest can be used while they load.
 */
import { CameraIcon } from '@phosphor-icons/react/Camera'
import { type UIEvent, useEffect, useState } from 'react'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { haptics } from '#app/layers/haptics.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import choice from '#app/widgets/dialogs/choice_popover.module.css'
import { SelectionMark } from '#app/widgets/icons/selection_mark.tsx'
import type { LatestPhotoInfo } from '#common/records/media/latest_photo_info.ts'
import { S } from '#common/texts/s.ts'
import styles from './photo_source_picker.module.css'

export const photoSourcePickerPageName = '/imageSelector'

/** Size of a thumbnail in pixels, enough for the sharpest screens. */
const thumbnailSize = 240

/** What the user has chosen in the popover: a source for new pictures, such as the camera, or some recent photos. */
export type PhotoSource =
  | { readonly type: 'album' | 'link'; readonly isMixed: boolean }
  | { readonly type: 'camera' }
  | { readonly type: 'photos'; readonly photos: readonly LatestPhotoInfo[] }

interface Props {
  /** The device's recent photos, which may still be loading. Undefined if the user has turned off this suggestion. */
  readonly photos: Promise<readonly LatestPhotoInfo[]> | undefined
  /**
   * When false, both link rows are left out, the plain one and the mixed one.
   */
  readonly useLinkImage: boolean
}

const close = (result: PhotoSource) => NavigationHelper.dismissTopDialog(photoSourcePickerPageName, result)

/** Popover that opens from the editor's picture button. The user can add one of the latest photos with two taps. */
export function PhotoSourcePicker({ photos, useLinkImage }: Props) {
  // Called as a plain function and not rendered as a component. The result is fixed when the row
  // is built, so a tap just passes it on.
  const row = (text: string, result: PhotoSource) => (
    <button type="button" onClick={() => close(result)}>
      {text}
    </button>
  )
  return (
    <div className={styles.picker}>
      <ScreenReaderTitle text={S.imageLabel} />
      <RecentPhotos photos={photos} />
      <div className={choice.choices}>
        {row(S.album, { type: 'album', isMixed: false })}
        {useLinkImage && row(S.link, { type: 'link', isMixed: false })}
        {row(S.albumMixed, { type: 'album', isMixed: true })}
        {useLinkImage && row(S.linkMixed, { type: 'link', isMixed: true })}
      </div>
    </div>
  )
}

/**
 * Keeps the loaded photos, the chosen paths and the position counter. Without a promise the
 * heading is gone and the strip holds just the camera button.
 */
function RecentPhotos({ photos: photosPromise }: Pick<Props, 'photos'>) {
  const [photos, setPhotos] = useState<readonly LatestPhotoInfo[]>([])
  // The void makes the effect return undefined, because React would take any other returned value
  // for a cleanup function. A failed load is reported and leaves the list empty, so the camera
  // stays usable.
  useEffect(() => void photosPromise?.then(setPhotos, (error) => BugHelper.report(error)), [photosPromise])
  // Paths in the order in which they were tapped, each at most once because toggle removes a path
  // that is already there.
  const [chosen, choose] = useState<readonly string[]>([])
  const [current, setCurrent] = useState(1)
  // Comparing the counts is enough, since chosen has no duplicates and its paths come from photos.
  const isAll = chosen.length === photos.length
  const toggle = (path: string) => {
    haptics.selectionClick()
    choose(chosen.includes(path) ? chosen.filter((other) => other !== path) : [...chosen, path])
  }
  // Turns the scroll position into a photo number from the share of the range that is scrolled.
  // With 5 photos, a range of 800 and scrollLeft 400, this gives 1 + round(4 * 0.5) = 3, and the
  // far end gives 5. A strip too short to scroll has range 0, which would divide by zero, so it
  // counts as 1.
  const updateCurrent = ({ currentTarget: strip }: UIEvent<HTMLElement>) => {
    const scrollRange = strip.scrollWidth - strip.clientWidth
    setCurrent(1 + Math.round((photos.length - 1) * (scrollRange > 0 ? strip.scrollLeft / scrollRange : 0)))
  }
  const confirm = () => {
    // Filtering photos, not chosen, puts the answer in strip order: tapping the third and then the
    // first photo still returns the first one first.
    close({ type: 'photos', photos: photos.filter(({ path }) => chosen.includes(path)) })
  }
  return (
    <section className={styles.recent} aria-label={S.recentPhotos}>
      {photosPromise && (
        <h2 className={styles.title}>
          {S.recentPhotos}
          {photos.length > 0 && (
            <span>
              {current}/{photos.length}
            </span>
          )}
        </h2>
      )}
      <div className={styles.strip} onScroll={updateCurrent} {...scrollableByKeys}>
        <button
          type="button"
          className={styles.camera}
          aria-label={S.takePhoto}
          onClick={() => close({ type: 'camera' })}
        >
          <CameraIcon size={28} />
        </button>
        {photos.map(({ fileName, path }) => (
          <button
            key={path}
            type="button"
            className={styles.photo}
            aria-label={fileName}
            aria-pressed={chosen.includes(path)}
            onClick={() => toggle(path)}
          >
            <img src={mediaUrls.albumUrl(path, thumbnailSize)} alt="" />
            <SelectionMark isChosen={chosen.includes(path)} />
          </button>
        ))}
      </div>
      {chosen.length > 0 && (
        <div className={styles.buttons}>
          {chosen.length > 1 && (
            <button type="button" onClick={() => choose(isAll ? [] : photos.map(({ path }) => path))}>
              {isAll ? S.unselectAll : S.selectAll}
            </button>
          )}
          <button type="button" className={styles.confirm} onClick={confirm}>
            {S.confirm}({chosen.length})
          </button>
        </div>
      )}
    </section>
  )
}
