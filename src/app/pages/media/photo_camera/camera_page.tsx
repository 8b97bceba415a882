/*
 * Shows the camera's stream in a video element and turns its current frame into a file when the
 * shutter is tapped. An effect owns the stream: it opens one for the chosen side and stops it when
 * the side changes or the page goes away. While `photo` is set, its image and the buttons to
 * confirm or discard it replace the shutter, but the video element stays mounted with its stream.
 * Confirming pops the layer with the file.
 */
import { ArrowsClockwiseIcon } from '@phosphor-icons/react/ArrowsClockwise'
import { CheckIcon } from '@phosphor-icons/react/Check'
import { XIcon } from '@phosphor-icons/react/X'
import { useEffect, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { useLayer } from '#app/layers/layer_context.ts'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { useSingleRun } from '#app/widgets/use_single_run.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { S } from '#common/texts/s.ts'
import styles from './camera_page.module.css'
import { captureVideoFrame } from './capture_video_frame.ts'

/**
 * These are values of the browser's `facingMode`. Passed bare, they are a preference, so a device
 * with a single camera can still deliver a stream.
 */
type Side = 'environment' | 'user'

/** Full-screen camera page. Returns the photo that the user confirms. */
export function CameraPage() {
  const { layer } = useLayer()
  const video = useRef<HTMLVideoElement>(null)
  const [side, setSide] = useState<Side>('environment')
  const [photo, setPhoto] = useState<File>()
  const photoUrl = useObjectUrl(photo)

  useEffect(() => {
    // Belongs to one run of the effect, so it also becomes true when the user switches sides, not
    // only when the page closes.
    let isClosed = false
    let stream: MediaStream | undefined
    const stopStream = () => {
      for (const track of stream?.getTracks() ?? []) track.stop()
    }
    const start = async () => {
      stream = await navigator.mediaDevices.getUserMedia({ video: highestResolution(side) })
      // If the cleanup ran while the camera was still opening, it had no stream to stop yet.
      // Without this check, that camera would stay on.
      if (isClosed) stopStream()
      else if (video.current) video.current.srcObject = stream
    }
    start().catch((error) => {
      // A run that has been replaced must not close the page, which may already show the other
      // camera.
      if (isClosed) return
      ToastHelper.showToast(localizedErrorText(error))
      layers.close(layer)
    })
    return () => {
      isClosed = true
      stopStream()
    }
  }, [side, layer])

  const capture = useSingleRun(async () => {
    // The width is 0 until the video's metadata has loaded, so there is no frame to take yet.
    if (!video.current?.videoWidth) return
    haptics.lightImpact()
    // A large photo takes seconds to encode. Until then, the preview stands still at the moment when the photo was taken.
    video.current.pause()
    try {
      setPhoto(await captureVideoFrame(video.current))
    } catch (error) {
      ToastHelper.showToast(localizedErrorText(error))
      // `photo` is still undefined here, so the shutter remains and the user can try again once
      // the preview moves.
      void video.current.play()
    }
  })
  // The stream kept running behind the photo, so playing the paused video is enough; the camera
  // needn't be opened again.
  const takeAnother = () => {
    setPhoto(undefined)
    void video.current?.play()
  }
  return (
    <div className={styles.camera}>
      <video ref={video} className={styles.view} data-mirrored={side === 'user'} autoPlay muted playsInline />
      {photoUrl && <img className={styles.view} src={photoUrl} alt="" />}
      <div className={styles.buttons}>
        {photo ? (
          <>
            <button type="button" aria-label={S.cancel} onClick={takeAnother}>
              <XIcon size={26} />
            </button>
            <button
              type="button"
              className={styles.confirm}
              aria-label={S.done}
              onClick={() => layers.pop(photo)}
            >
              <CheckIcon size={30} weight="bold" />
            </button>
            <span />
          </>
        ) : (
          <>
            <button type="button" aria-label={S.close} onClick={() => void layers.maybePop()}>
              <XIcon size={26} />
            </button>
            <button type="button" className={styles.shutter} aria-label={S.takePhoto} onClick={capture} />
            <button
              type="button"
              aria-label={S.otherCamera}
              onClick={() => setSide(side === 'user' ? 'environment' : 'user')}
            >
              <ArrowsClockwiseIcon size={26} />
            </button>
          </>
        )}
      </div>
    </div>
  )
}

/** Asks for the highest camera resolution as an ideal, not as a condition, so that cameras with fewer pixels work too. */
const highestResolution = (facingMode: Side): MediaTrackConstraints => ({
  facingMode,
  width: { ideal: 4096 },
  height: { ideal: 4096 },
})

/**
 * Gives the file a URL that lives as long as the file is shown. The URL is created in an effect,
 * so the first render with a new file still returns undefined, and the image appears one render
 * later.
 */
function useObjectUrl(file: File | undefined): string | undefined {
  const [photoUrl, setPhotoUrl] = useState<string>()
  useEffect(() => {
    if (!file) return
    const url = URL.createObjectURL(file)
    setPhotoUrl(url)
    return () => {
      // Each URL keeps its file in memory until it is revoked. Clearing the state as well keeps a
      // revoked URL from being returned after `photo` is reset.
      setPhotoUrl(undefined)
      URL.revokeObjectURL(url)
    }
  }, [file])
  return photoUrl
}
