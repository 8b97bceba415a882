/*
 * Shows the live picture of a camera, takes a photo from it and closes with that photo as the
 * answer. An effect opens the stream for the chosen side and stops it when the side changes or the
 * page goes away. While a photo is in the state, it is displayed with buttons to discard or keep
 * it; the stream stays open behind it, so discarding only has to resume the video.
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
import { errorText } from '#common/errors/error_text.ts'
import { S } from '#common/texts/s.ts'
import styles from './camera_page.module.css'
import { takePhoto } from './take_photo.ts'

/**
 * These are the browser's own values for facingMode: the camera facing away from the person, and
 * the one facing them.
 */
type Side = 'environment' | 'user'

/** The camera on the whole screen. It answers the photo that the person has taken and liked. */
export function CameraPage() {
  const { layer } = useLayer()
  const video = useRef<HTMLVideoElement>(null)
  const [side, setSide] = useState<Side>('environment')
  const [photo, setPhoto] = useState<File>()
  const address = useAddress(photo)

  useEffect(() => {
    // The camera may open only after this effect has been cleaned up, for example while the
    // permission prompt is still showing. The cleanup then has no stream to stop yet, so start
    // checks this flag and stops the late stream itself. Otherwise the camera would stay on.
    let isOver = false
    let stream: MediaStream | undefined
    const end = () => {
      for (const track of stream?.getTracks() ?? []) track.stop()
    }
    const start = async () => {
      stream = await navigator.mediaDevices.getUserMedia({ video: largestPicture(side) })
      if (isOver) end()
      else if (video.current) video.current.srcObject = stream
    }
    start().catch((error) => {
      // After the cleanup, a failure belongs to a side or page that is no longer wanted, so it
      // must neither show a toast nor close the layer.
      if (isOver) return
      ToastHelper.showToast(errorText(error))
      layers.close(layer)
    })
    return () => {
      isOver = true
      end()
    }
  }, [side, layer])

  const take = useSingleRun(async () => {
    // The width is 0 until the video knows the size of its picture, so a tap before that does
    // nothing.
    if (!video.current?.videoWidth) return
    haptics.lightImpact()
    // A large picture takes seconds. The one that was meant stands still until it is there.
    video.current.pause()
    // On success the video stays paused behind the photo. On failure it has to play again, or the
    // page would be stuck on a still picture.
    try {
      setPhoto(await takePhoto(video.current))
    } catch (error) {
      ToastHelper.showToast(errorText(error))
      void video.current.play()
    }
  })
  // The side hasn't changed, so the effect doesn't run again and the same stream goes on.
  const takeAnother = () => {
    setPhoto(undefined)
    void video.current?.play()
  }
  return (
    <div className={styles.camera}>
      <video ref={video} className={styles.view} data-mirrored={side === 'user'} autoPlay muted playsInline />
      {address && <img className={styles.view} src={address} alt="" />}
      <div className={styles.buttons}>
        {photo ? (
          <>
            <button type="button" aria-label={S.cancel} onClick={takeAnother}>
              <XIcon size={26} />
            </button>
            <button
              type="button"
              className={styles.keep}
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
            <button type="button" className={styles.shutter} aria-label={S.takePhoto} onClick={take} />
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

/** Cameras that have less give what they have. */
const largestPicture = (facingMode: Side): MediaTrackConstraints => ({
  facingMode,
  width: { ideal: 4096 },
  height: { ideal: 4096 },
})

/**
 * Gives the file an address that an img can show, for as long as this file is in use. The browser
 * keeps the data behind an object URL until it is revoked, so each address is released when the
 * file changes or the page goes away.
 */
function useAddress(file: File | undefined): string | undefined {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    if (!file) return
    const own = URL.createObjectURL(file)
    setAddress(own)
    return () => {
      // Clears the address as well, so that after takeAnother no picture with a revoked address
      // covers the video.
      setAddress(undefined)
      URL.revokeObjectURL(own)
    }
  }, [file])
  return address
}
