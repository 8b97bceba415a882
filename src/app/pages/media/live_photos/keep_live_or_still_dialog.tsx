/*
 * Starts with every photo chosen and lets the user untick those that should stay ordinary photos.
 * Confirming converts the chosen ones through `toLivePhoto` and closes the layer with the full
 * list, while the clear button pops the layer with `medias` unchanged. Tapping a picture converts
 * just that one and opens it in the gallery, without touching the choice.
 */
import { useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppClearView, AppConfirmView } from '#app/widgets/buttons/app_circle_button.tsx'
import { SelectionMark } from '#app/widgets/icons/selection_mark.tsx'
import { DiaryImage } from '#app/widgets/pictures/diary_image.tsx'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import styles from './keep_live_or_still_dialog.module.css'

/** Asks which of the photos that contain a video should stay live photos. Returns all photos, ready to be added. */
export function LivePhotoConfirmationDialog({ medias }: { readonly medias: readonly DiaryMedia[] }) {
  const { layer, titleId } = useLayer()
  const all = medias.map(({ path }) => path)
  // Photos are identified by path here, so the choice doesn't depend on the order in which they
  // were ticked.
  const [chosen, choose] = useState<readonly string[]>(all)
  const [isProcessing, setProcessing] = useState(false)
  const isAll = chosen.length === all.length
  const toggle = (path: string) =>
    choose(chosen.includes(path) ? chosen.filter((other) => other !== path) : [...chosen, path])
  const confirm = async () => {
    // Makes the whole dialog inert, so neither the choice nor the buttons can be used during the
    // conversion. It isn't reset, since the dialog closes at the end.
    setProcessing(true)
    const ready: DiaryMedia[] = []
    // Converts one photo after the other and keeps the order of `medias`. Of three photos with
    // only the second unticked, the result is converted first, untouched second, converted third.
    for (const media of medias) ready.push(chosen.includes(media.path) ? await toLivePhoto(media) : media)
    layers.close(layer, ready)
  }
  // The converted photo is used for the gallery only; `confirm` converts it again. If the
  // conversion fails, `toLivePhoto` gives back the photo as it was, and no gallery opens unless
  // that was already a live photo.
  const preview = async (media: DiaryMedia) => {
    const livePhoto = await toLivePhoto(media)
    if (livePhoto.mediaType === 'livePhoto') void NavigationHelper.goExpandImageGallery([livePhoto], 0)
  }
  return (
    <div className={styles.dialog} inert={isProcessing}>
      <div className={styles.head}>
        <p id={titleId}>{S.livePhotoDetectTip}</p>
        <button type="button" className={styles.all} onClick={() => choose(isAll ? [] : all)}>
          {isAll ? S.unselectAll : S.selectAll}
        </button>
      </div>
      <div className={styles.photos}>
        {medias.map((media) => (
          <div key={media.path} className={styles.photo}>
            <button type="button" aria-label={media.name} onClick={() => void preview(media)}>
              <DiaryImage path={media.path} radius={6} />
            </button>
            <input
              type="checkbox"
              aria-label={media.name}
              checked={chosen.includes(media.path)}
              onChange={() => toggle(media.path)}
            />
            <SelectionMark isChosen={chosen.includes(media.path)} />
          </div>
        ))}
      </div>
      <div className={styles.footer}>
        <AppClearView onTap={() => layers.pop(medias)} />
        <span>{isProcessing ? S.processing : S.selectedPhotoCount(chosen.length, all.length)}</span>
        <AppConfirmView onTap={() => void confirm()} />
      </div>
    </div>
  )
}

/** If a live photo can't be split into picture and video, it is added as an ordinary photo. */
const toLivePhoto = (media: DiaryMedia) => core.media.processAsLivePhoto(media).catch(() => media)
